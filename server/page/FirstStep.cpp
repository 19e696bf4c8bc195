#include "server/page/FirstStep.h"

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
constexpr const char* script = R"(<script>(async () => {
const port = location.port && ':' + location.port;
const answers = place => Promise.race([fetch(place + port + '/play/here', {mode: 'no-cors', cache: 'no-store'}),
                                       new Promise((_, late) => setTimeout(late, 2500))]).then(() => true, () => false);
let place = location.hash.startsWith('#account=') ? null : localStorage.getItem('place');
if (!place || !await answers('http://' + place)) {
  const known = await Promise.all(names.map(name => answers('http://' + name)));
  place = names.find((_, i) => known[i]) || location.hostname;
  localStorage.setItem('place', place);
}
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

HttpResponse FirstStep(const std::string& certificate) {
  std::string names;
  for (const std::string& name : net::PublicNames(certificate)) names += "'" + name + "',";
  for (const std::string& name : net::OwnNames()) {
    if (name.ends_with(".local")) names += "'" + name + "',";
  }
  return WebPage(true, explanation + ("<script>const names = [" + names + "]</script>") + script);
}

}  // namespace veloria::server
