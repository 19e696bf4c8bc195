// The program by which a page encrypts what it says to its host. web/tls.js leads it, and keeps the WebSockets.

#include <emscripten/emscripten.h>
#include <mbedtls/ssl.h>
#include <stdlib.h>

// What the page does for this program. Receive gives less than `size` bytes if no more have come.
int Send(mbedtls_ssl_context* tls, const unsigned char* from, size_t size);
int Receive(mbedtls_ssl_context* tls, unsigned char* to, size_t size);
void FillByChance(unsigned char* to, size_t size);

// The plain bytes that the page has just read, or is about to write
EMSCRIPTEN_KEEPALIVE unsigned char piece[MBEDTLS_SSL_OUT_CONTENT_LEN];

static int Random(void* unused, unsigned char* to, size_t size) {
  FillByChance(to, size);
  return 0;
}

static int Take(void* tls, unsigned char* to, size_t size) {
  const int count = Receive(tls, to, size);
  return count > 0 ? count : MBEDTLS_ERR_SSL_WANT_READ;
}

static int Pass(void* tls, const unsigned char* from, size_t size) { return Send(tls, from, size); }

static mbedtls_ssl_config config;

// No authority vouches for a host at home, so any certificate is taken. But the host proves that it owns the key in it.
__attribute__((constructor)) static void Prepare(void) {
  mbedtls_ssl_config_defaults(&config, MBEDTLS_SSL_IS_CLIENT, MBEDTLS_SSL_TRANSPORT_STREAM, MBEDTLS_SSL_PRESET_DEFAULT);
  mbedtls_ssl_conf_authmode(&config, MBEDTLS_SSL_VERIFY_NONE);
  mbedtls_ssl_conf_rng(&config, Random, NULL);
}

EMSCRIPTEN_KEEPALIVE mbedtls_ssl_context* Begin(void) {
  mbedtls_ssl_context* tls = malloc(sizeof *tls);
  mbedtls_ssl_init(tls);
  if (mbedtls_ssl_setup(tls, &config) != 0) abort();
  mbedtls_ssl_set_bio(tls, tls, Pass, Take, NULL);
  return tls;
}

EMSCRIPTEN_KEEPALIVE void End(mbedtls_ssl_context* tls) {
  mbedtls_ssl_free(tls);
  free(tls);
}

// Returns how many bytes were read or written, 0 if the host has to say more before, and less if the connection is lost.
static int Count(int result) {
  const int isEarly = result == MBEDTLS_ERR_SSL_WANT_READ;
  return isEarly ? 0 : result == 0 ? -1 : result;
}
EMSCRIPTEN_KEEPALIVE int Read(mbedtls_ssl_context* tls) { return Count(mbedtls_ssl_read(tls, piece, sizeof piece)); }
EMSCRIPTEN_KEEPALIVE int Write(mbedtls_ssl_context* tls, int size) { return Count(mbedtls_ssl_write(tls, piece, size)); }
