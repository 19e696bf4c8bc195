#pragma once

namespace veloria::voice {

// A low, moderate or high level of a voice setting, such as how strongly noise is removed from the microphone's sound.
enum class Amount { Low, Moderate, High };
enum class FrameSize { Tiny, Small, Medium, Large };  // how much sound a voice packet contains: 10, 20, 40 or 60 ms
enum class EchoRouting { Earpiece, Speakerphone, LoudSpeakerphone };
// When an open microphone transmits: never, while somebody speaks, or always.
enum class ActivationMode { None, VoiceActivation, Open };
// Who hears what the player says: nobody, or every member of their voice channel.
enum class ChannelType { None, Room };

// How the player's voice is cleaned and encoded. These settings are read when the microphone opens.
struct VoiceSettings {
  bool forwardErrorCorrection = true;
  Amount quality = Amount::Moderate;
  FrameSize frameSize = FrameSize::Small;
  Amount noiseSuppression = Amount::High;
  Amount speechSensitivity = Amount::Moderate;  // how easily a sound from the microphone is taken for speech
  bool isEchoDelayAgnostic = true;
  Amount echoSuppression = Amount::Moderate;
  // How a phone plays other players' voices: at the ear or through its loudspeaker. This decides how strong their echo
  // in the microphone is.
  EchoRouting echoRouting = EchoRouting::Speakerphone;
  // The two settings below are stored, but have no effect: the game removes noise and echo from the microphone's sound,
  // but no other background sounds.
  bool removesBackgroundSound = false;
  float backgroundSoundRemoval = 0;
};

struct DebugSettings {
  // The share of voice packets that is dropped on purpose, so that developers can hear what such losses sound like.
  float simulatedLoss = 0;
};

}  // namespace veloria::voice
