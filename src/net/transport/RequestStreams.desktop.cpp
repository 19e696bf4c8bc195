#include "net/transport/RequestStreams.h"

#include <boost/asio/post.hpp>
#include <boost/asio/write.hpp>
#include <mutex>
#include <unordered_map>

#include "base/Random.h"
#include "net/transport/Stream.h"

namespace veloria::net {

namespace {

// How many bytes from a page may wait until its server reads them.
constexpr std::size_t mostUnread = 1024 * 1024;
// Some browsers hold back the beginning of an answer until they have so many bytes of it. The page skips these.
constexpr std::size_t sureToBeShown = 1024;

class RequestStream final : public Stream, public std::enable_shared_from_this<RequestStream> {
 public:
  // `head` is sent before everything else.
  RequestStream(std::shared_ptr<Stream> answer, std::string head)
      : answer_(std::move(answer)), head_(std::move(head)) {}
  Socket& Raw() override { return answer_->Raw(); }
  bool IsPlain() const override { return answer_->IsPlain(); }
  void ShakeHandsAsClient(const std::string&, Shaken done) override { done({}); }
  void ShakeHandsAsServer(Shaken done) override { done({}); }

  bool Add(int number, std::string_view piece) {
    const std::scoped_lock lock(mutex_);
    if (number < next_) return true;
    isOver_ = isOver_ || number > next_ || unread_.size() - read_ + piece.size() > mostUnread;
    if (!isOver_) {
      ++next_;
      unread_.erase(0, std::exchange(read_, 0));
      unread_ += piece;
    }
    if (bell_) asio::post(bell_->get_executor(), [self = shared_from_this()] { self->bell_->cancel(); });
    return !isOver_;
  }

 private:
  void ReadSome(asio::mutable_buffer buffer, Done done) override {
    const std::scoped_lock lock(mutex_);
    if (!bell_) {
      // From now on the stream stays with the loop that reads it.
      bell_.emplace(get_executor(), asio::steady_timer::time_point::max());
      NoticeEnd();
    }
    const bool isAllRead = read_ == unread_.size();
    if (!isOver_ && isAllRead) {
      return bell_->async_wait([self = shared_from_this(), buffer, done = std::move(done)](error_code) mutable {
        self->ReadSome(buffer, std::move(done));
      });
    }
    // Whoever closes the page is still heard to the end.
    const std::size_t count = asio::buffer_copy(buffer, asio::buffer(unread_) + read_);
    read_ += count;
    const error_code error = isAllRead ? error_code(asio::error::eof) : error_code();
    asio::post(get_executor(), [done = std::move(done), error, count] { done(error, count); });
  }

  void WriteSome(std::vector<asio::const_buffer> buffers, Done done) override {
    if (isBegun_) return answer_->async_write_some(buffers, std::move(done));
    isBegun_ = true;
    asio::async_write(*answer_, asio::buffer(head_),
                      [self = shared_from_this(), buffers = std::move(buffers), done = std::move(done)](
                          error_code error, std::size_t) mutable {
                        error ? done(error, 0) : self->answer_->async_write_some(buffers, std::move(done));
                      });
  }

  // A browser says nothing more on the connection by which it gets an answer, until it closes that.
  void NoticeEnd() {
    answer_->async_read_some(asio::buffer(&end_, 1), [self = shared_from_this()](error_code, std::size_t) {
      const std::scoped_lock lock(self->mutex_);
      self->isOver_ = true;
      self->bell_->cancel();
    });
  }

  const std::shared_ptr<Stream> answer_;
  const std::string head_;
  bool isBegun_ = false;
  char end_ = 0;

  std::mutex mutex_;  // protects everything below, since the page's requests come on other threads
  std::optional<asio::steady_timer> bell_;  // never ends by itself, but wakes whoever waits for the page's next bytes
  std::string unread_;                      // what the page has said, from the position `read_` on
  std::size_t read_ = 0;
  int next_ = 0;  // the number of the piece that comes next
  bool isOver_ = false;
};

}  // namespace

struct RequestStreams::Present {
  std::mutex mutex;
  std::unordered_map<std::string, std::weak_ptr<RequestStream>> streams;
};

RequestStreams::RequestStreams() : present_(std::make_shared<Present>()) {}

void RequestStreams::Open(WebSocketRequest request, std::function<void(const WebSocketRequest&)> admit) {
  const std::string link = NewRandomId();
  const std::string head =
      "HTTP/1.1 200 \r\nContent-Type: application/octet-stream\r\nX-Content-Type-Options: nosniff\r\n"
      "Cache-Control: no-store\r\nConnection: close\r\nX-Link: " +
      link + "\r\n\r\n" + std::string(sureToBeShown, ' ');
  const std::shared_ptr<RequestStream> stream(new RequestStream(request.stream, head),
                                              [present = present_, link](auto* ended) {
                                                {
                                                  const std::scoped_lock lock(present->mutex);
                                                  present->streams.erase(link);
                                                }
                                                delete ended;
                                              });
  {
    const std::scoped_lock lock(present_->mutex);
    present_->streams[link] = stream;
  }
  request.stream = stream;
  request.headers["connection"] = "upgrade";
  request.headers["upgrade"] = "websocket";
  request.headers["sec-websocket-version"] = "13";
  request.headers["sec-websocket-key"] = "AAAAAAAAAAAAAAAAAAAAAA==";
  admit(request);
}

bool RequestStreams::Add(const std::string& link, int number, std::string_view piece) {
  std::shared_ptr<RequestStream> stream;
  {
    const std::scoped_lock lock(present_->mutex);
    const auto found = present_->streams.find(link);
    if (found != present_->streams.end()) stream = found->second.lock();
  }
  return stream && stream->Add(number, piece);
}

}  // namespace veloria::net
