#include "engine/device/WebRequest.h"

#include <curl/curl.h>
#include <openssl/crypto.h>

#include <memory>

#include "engine/base/Clock.h"
#include "engine/device/Worker.h"

namespace engine {

namespace {

size_t Drop(char*, size_t size, size_t count, void*) { return size * count; }

// Called about once a second; anything but 0 gives the request up.
int Ends(void*, curl_off_t, curl_off_t, curl_off_t, curl_off_t) { return Worker::Stopping(); }

}  // namespace

int WebRequest::Get(const std::string& url) {
  if (Clock::Stepped() && url.find("://127.") == url.npos) return 0;
  static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
  std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> request(curl_easy_init(), &curl_easy_cleanup);
  if (started != CURLE_OK || !request) return 0;
  curl_easy_setopt(request.get(), CURLOPT_URL, url.c_str());
  curl_easy_setopt(request.get(), CURLOPT_PROTOCOLS_STR, "http,https");  // also of what it leads to
  curl_easy_setopt(request.get(), CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(request.get(), CURLOPT_MAXREDIRS, 10L);
  curl_easy_setopt(request.get(), CURLOPT_TIMEOUT, 30L);
  curl_easy_setopt(request.get(), CURLOPT_NOSIGNAL, 1L);    // signals belong to the whole program
  curl_easy_setopt(request.get(), CURLOPT_QUICK_EXIT, 1L);  // doesn't wait for a name that is still looked up
  curl_easy_setopt(request.get(), CURLOPT_WRITEFUNCTION, &Drop);
  curl_easy_setopt(request.get(), CURLOPT_NOPROGRESS, 0L);
  curl_easy_setopt(request.get(), CURLOPT_XFERINFOFUNCTION, &Ends);
  long code = 0;
  if (curl_easy_perform(request.get()) == CURLE_OK) curl_easy_getinfo(request.get(), CURLINFO_RESPONSE_CODE, &code);
  request.reset();
  OPENSSL_thread_stop();  // or what it keeps for each thread is lost with the workers
  return int(code);
}

}  // namespace engine
