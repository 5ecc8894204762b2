/*
 * Wraps a libcurl handle whose options stay set from one transfer to the next. The callbacks fill
 * received and refusal; attempt() empties both and runs the transfer. perform() then hands out the
 * body or lets fail() throw, while callers of attempt() must look at the result themselves.
 */
#include "platform/net/curl_transfer.h"

#include "platform/system/exception.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int connectSeconds = 30;
constexpr int silentSeconds = 60; // a transfer that stands still for so long has failed

// The unnamed size is always 1. Returning less than was passed would make libcurl abort the
// transfer.
size_t collect(const char *bytes, size_t, size_t size, void *target) {
    static_cast<QByteArray *>(target)->append(bytes, qsizetype(size));
    return size;
}

// Mail servers begin a refusal with its number.
size_t keepRefusal(const char *bytes, size_t, size_t size, void *target) {
    // "550 No such user" is kept without its line end, and a later refusal replaces it. HTTP
    // status lines begin with "HTTP/" and don't match.
    if (size > 0 && (bytes[0] == '4' || bytes[0] == '5'))
        *static_cast<QByteArray *>(target) = QByteArray(bytes, qsizetype(size)).trimmed();
    return size;
}

} // namespace

CurlTransfer::CurlTransfer() : handle(curl_easy_init()) {
    if (!handle)
        throw Exception(u"Out of memory"_s);
    // libcurl keeps the addresses of these members, so the object must not move.
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, problem);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &collect);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &received);
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, &keepRefusal);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, &refusal);
    set(CURLOPT_CONNECTTIMEOUT, connectSeconds);
    set(CURLOPT_LOW_SPEED_LIMIT, 1);
    set(CURLOPT_LOW_SPEED_TIME, silentSeconds);
}

CurlTransfer::~CurlTransfer() {
    curl_easy_cleanup(handle);
    for (const auto &[option, list] : lists)
        curl_slist_free_all(list);
}

void CurlTransfer::set(CURLoption option, const QList<QByteArray> &lines) {
    curl_slist *list = nullptr;
    for (const QByteArray &line : lines)
        list = curl_slist_append(list, line.constData());
    (curl_easy_setopt)(handle, option, list);
    // The old list is freed only after the handle has the new one. No lines give a null list,
    // which clears the option.
    curl_slist_free_all(std::exchange(lists[option], list));
}

QByteArray CurlTransfer::perform() {
    if (const CURLcode result = attempt(); result != CURLE_OK)
        fail(result);
    return std::exchange(received, {});
}

CURLcode CurlTransfer::attempt() {
    received.clear();
    refusal.clear();
    *problem = 0;
    return curl_easy_perform(handle);
}

void CurlTransfer::fail(CURLcode result) const {
    // The server's own words come first, then libcurl's detailed message, then its general text
    // for the code.
    if (!refusal.isEmpty())
        throw Exception(QString::fromUtf8(refusal));
    throw Exception(QString::fromUtf8(*problem ? problem : curl_easy_strerror(result)));
}

long CurlTransfer::replyCode() const {
    long code = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &code);
    return code;
}
