#include "server/page/FirstStep.h"

#include <algorithm>

#include "base/WebAddress.h"
#include "net/server/OwnHosts.h"
#include "net/transport/Certificate.h"
#include "server/http/WebPage.h"

namespace veloria::server {

namespace {

constexpr const char* explanation = R"(<div hidden>
<p>بازی روی رایانهٔ دوستتان است. مرورگر آن را نمی‌شناسد و یک بار هشدار می‌دهد. با این دکمه‌ها بگذرید:</p>
<p dir="ltr">The game runs on your friend's computer. Your browser doesn't know it, and warns you once. Tap on:</p>
<p dir="ltr">Chrome: Advanced / پیشرفته → Proceed<br>Safari: Show Details → visit this website<br>
Firefox: Advanced / پیشرفته → Proceed / Accept the Risk</p><h2 style="margin-top:2em"><a id="go"
style="padding:.5em 1.5em;border-radius:1em;background:#F8CB52;color:#4A2505;text-decoration:none">بازی · Play</a></h2>
</div>)";

// Whoever has been here comes back to the same place, where their account is. The others, and those who bring it along,
// come to the first name that their network knows. If the browser already trusts the place, the game opens at once.
// Safari forgets after a week what the page itself notes, but not what the services do.
constexpr const char* script = R"(<script>(async () => {
const port = location.port && ':' + location.port;
const answers = place => Promise.race([fetch(place + port + '/play/here', {mode: 'no-cors', cache: 'no-store'}),
                                       new Promise((_, late) => setTimeout(late, 2500))]).then(() => true, () => false);
const noted = document.cookie.split('; ').find(cookie => cookie.startsWith(note))?.slice(note.length);
let place = location.hash.startsWith('#account=') ? null : noted || localStorage.getItem('place');
if (!place || !await answers('http://' + place)) {
  const known = await Promise.all(names.map(name => answers('http://' + name)));
  place = names.find((_, i) => known[i]) || location.hostname;
  localStorage.setItem('place', place);
}
await fetch('?place=' + place).catch(() => {});
let game = 'https://' + place + port + '/play/' + location.hash;
if (await answers('https://' + place)) return location.replace(game);
if (location.hash.startsWith('#table=')) {  // the friends there keep a seat meanwhile
  fetch('/coming', {method: 'POST', body: location.hash.slice(7, 11)});
  game += '&announced=1';
}
const go = document.getElementById('go');
go.href = game;
document.querySelector('div').hidden = false;
})()</script>)";

}  // namespace

bool IsSafeFor(const HttpRequest& request) { return !request.isPlain || IsThisMachine(HostOf(request.Header("host"))); }

HttpResponse FirstStep(const std::string& certificate, const HttpRequest& request) {
  std::vector<std::string> names = net::PublicNames(certificate);
  std::ranges::copy_if(net::OwnNames(), std::back_inserter(names), [](auto& name) { return name.ends_with(".local"); });
  const std::string note = "place-" + std::to_string(request.port) + "=";
  std::string settings = "<script>const note = '" + note + "', names = [";
  for (const std::string& name : names) settings += "'" + name + "',";
  HttpResponse page = WebPage(true, explanation + settings + "]</script>" + script);
  const std::string place = request.Query("place");
  // Nobody else's link may lead the reader to another host from now on.
  if (place == HostOf(request.Header("host")) || std::ranges::find(names, place) != names.end()) {
    page.heads += "Set-Cookie: " + note + place + "; Path=/play; Max-Age=34560000; SameSite=Strict\r\n";
  }
  return page;
}

}  // namespace veloria::server
