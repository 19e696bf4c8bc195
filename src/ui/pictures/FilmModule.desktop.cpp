/*
 * Hands the opening and writing of films to a shared library that is loaded at the first call and
 * is never unloaded, so the two function pointers taken from it stay valid.
 */
#include "ui/pictures/FilmModule.h"

#include <dlfcn.h>

#include "base/Error.h"
#include "base/KnownHost.h"
#include "base/ProgramFolder.h"
#include "base/WebAddress.h"

namespace veloria {

namespace {

// If the lambda throws, the static isn't initialized, so the next call tries to load the library
// again.
const FilmModule& Films() {
  static const FilmModule& films = []() -> const FilmModule& {
    void* const file = dlopen((ProgramFolder() / "veloria-films.so").c_str(), RTLD_NOW | RTLD_LOCAL);
    const void* const module = file ? dlsym(file, "veloriaFilms") : nullptr;
    if (!module) throw Error(std::string("films can't be loaded: ") + dlerror());
    return *static_cast<const FilmModule*>(module);
  }();
  return films;
}

}  // namespace

std::unique_ptr<FilmReader> FilmReader::Open(FilmSource source, bool isHeard, std::function<bool()> isUnwanted) {
  source.address = KnownHost::Encrypt(std::move(source.address));
  // Looks at the host only after `Encrypt`, because that call may return another address.
  if (KnownHost::HasKey(HostOf(source.address))) source.certificate = KnownHost::Certificate();
  return Films().open(std::move(source), isHeard, std::move(isUnwanted));
}

std::unique_ptr<FilmWriter> FilmWriter::Create(const std::string& path, const Format& format) {
  return Films().write(path, format);
}

}  // namespace veloria
