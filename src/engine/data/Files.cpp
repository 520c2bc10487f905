/*
 * Reads whole files, replaces them through a neighbour that is synced and then renamed, and claims
 * folders with a lock. Failed reads and replacements end in Fail, which makes errno into the
 * exception's text, so errno must still be that of the failed call. ReplaceFile syncs the folder
 * last, because the rename is an entry in it.
 */
#include "engine/data/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "engine/base/Text.h"

namespace engine {

namespace {

[[noreturn]] void Fail(const std::filesystem::path& file, std::string_view what) {
  int error = errno;
  const char* advice = error == ENOSPC || error == EDQUOT  ? ": free some space on the disk"
                       : error == EACCES || error == EROFS ? ": give the program the right to it"
                                                           : "";
  throw std::runtime_error(format("{} can't be {} ({}){}", file.string(), what, std::strerror(error), advice));
}

void Sync(const std::filesystem::path& folder) {
  int handle = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (handle < 0) return;
  ::fsync(handle);
  ::close(handle);
}

}  // namespace

std::string ReadFile(const std::filesystem::path& file) {
  std::ifstream stream(file, std::ios::binary);
  std::ostringstream text;
  if (!stream || std::filesystem::is_directory(file)) Fail(file, "read");
  // Inserting an empty buffer would set the failbit of text, so an empty file skips this and gives
  // an empty string.
  if (stream.peek() != std::ifstream::traits_type::eof()) text << stream.rdbuf();
  if (stream.bad()) Fail(file, "read");
  return std::move(text).str();
}

void ReplaceFile(const std::filesystem::path& file, std::string_view text) {
  std::filesystem::path fresh = file;
  fresh += ".new";
  int handle = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
  if (handle < 0) Fail(file, "written");
  size_t done = 0;
  bool written = true;
  while (written && done < text.size()) {
    // A write may take fewer bytes than asked: if 4096 of 10000 go first, the next round starts at
    // 4096.
    ssize_t count = ::write(handle, text.data() + done, text.size() - done);
    if (count < 0 && errno == EINTR) continue;
    written = count > 0;
    done += written ? size_t(count) : 0;
  }
  written = written && ::fsync(handle) == 0;
  int error = errno;
  written = ::close(handle) == 0 && written;
  if (!written || ::rename(fresh.c_str(), file.c_str()) != 0) {
    // Here the rename failed, so its errno is the one to report. It is copied because the unlink
    // could change it.
    if (written) error = errno;
    ::unlink(fresh.c_str());
    errno = error;
    Fail(file, "written");
  }
  Sync(file.parent_path());
}

bool HoldFolder(const std::filesystem::path& folder) {
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  int handle = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);  // stays open: the lock ends with it
  // Only a lock held elsewhere gives false; a folder that can't be opened or locked for another
  // reason gives true.
  if (handle < 0 || ::flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;
  ::close(handle);
  return false;
}

}  // namespace engine
