#pragma once

namespace veloria::voice {

// How much, or how finely.
enum class Amount { Low, Moderate, High };
enum class FrameSize { Tiny, Small, Medium, Large };  // 10, 20, 40 and 60 ms a packet
enum class EchoRouting { Earpiece, Speakerphone, LoudSpeakerphone };
// When an open microphone is heard: never, while somebody speaks, or always.
enum class ActivationMode { None, VoiceActivation, Open };
// To whom it speaks: to nobody, or to all who are in the channel.
enum class ChannelType { None, Room };

// How the voice of this player is cleaned and coded. Read when his microphone opens.
struct VoiceSettings {
  bool forwardErrorCorrection = true;
  Amount quality = Amount::Moderate;
  FrameSize frameSize = FrameSize::Small;
  Amount noiseSuppression = Amount::High;
  Amount speechSensitivity = Amount::Moderate;  // how easily a sound is taken for speech
  bool isEchoDelayAgnostic = true;
  Amount echoSuppression = Amount::Moderate;
  EchoRouting echoRouting = EchoRouting::Speakerphone;  // of phones; a computer's speakers need none
  // Kept for those who ask; nothing here can take out sounds that are neither noise nor echo.
  bool removesBackgroundSound = false;
  float backgroundSoundRemoval = 0;
};

struct DebugSettings {
  // The share of sounds that get lost on their way, to hear how that is.
  float simulatedLoss = 0;
};

}  // namespace veloria::voice
