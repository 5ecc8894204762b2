#pragma once

#include <QString>

class HttpClient;
class QIODevice;

enum TDownloadMode {
    dmProgramProxy, // through the proxy of the program's settings, if they name one
    dmSystemProxy,
};

// Saves what a page holds as FileName, which it replaces. A failure gives false, and is reported unless
// Silent.
bool IdHTTPDownLoad(const QString &NazwaUrl, const QString &FileName, bool Silent,
                    TDownloadMode Mode = dmProgramProxy);
// The same, for callers who have further questions: a server that doesn't answer costs a minute each time.
enum class Download { saved, refused, unanswered };
Download downloadPage(const QString &url, const QString &fileName, bool silent,
                      TDownloadMode mode = dmProgramProxy);
bool HTTPDownload(HttpClient &IdHTTP, const QString &FromHost, const QString &ToFile); // false: an empty page

// What a page holds, fetched through the system's proxy. A failure is reported nowhere: the stream stays as
// it was, the text is empty.
void WinInet_HttpGet(const QString &Url, QIODevice &Stream);
QString WinInet_HttpGet(const QString &Url);
