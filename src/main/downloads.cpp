/*
 * Fetches pages over HTTP, into a file or into memory. downloadPage is the path for files: it
 * tests the connection, clears the target, lets HTTPDownload fetch and write, and turns an
 * exception into a result and, unless silent, a message. The WinInet_HttpGet pair works without
 * the program's settings, a connection test or a message.
 */
#include "main/downloads.h"

#include "foundation/messages.h"
#include "foundation/my_lib_system.h"
#include "foundation/whole_file.h"
#include "main/data.h"
#include "platform/net/http_client.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/exception.h"
#include "platform/system/system_path.h"

#include <QBuffer>
#include <QFile>
#include <QUrl>

using namespace Qt::StringLiterals;

namespace {

// Reached without any network.
bool isOnThisMachine(const QString &url) {
    const QString host = QUrl(url).host();
    return host == u"localhost" || host.startsWith(u"127.") || host == u"::1";
}

HttpProxy proxyOfProgram() {
    const QString section = u"HProxy"_s;
    // Without DM there are no settings to read, so the result is the same empty proxy as with Use
    // off.
    if (!DM || !DM->ReadProgramIniBool(section, u"Use"_s, false))
        return {};
    return {.host = DM->ReadProgramIniString(section, u"Host"_s, {}),
            .port = DM->ReadProgramIniInt(section, u"Port"_s, 8080),
            .user = DM->ReadProgramIniString(section, u"Account"_s, {}),
            .password = DM->ReadProgramIniString(section, u"Password"_s, {})};
}

QString failureText(const QString &url, const QString &reason, TDownloadMode mode) {
    if (mode == dmSystemProxy)
        return u"(UrlMon) Nieudane pobieranie danych ze strony: "_s + url;
    const QString advice = url + u"\r\nSprawdź czy masz połączenie z internetem.\r\n"
                                 u"Jeżeli używasz serwera proxy sprawdź poprawność ustawień\r\n"
                                 u"w menu Ustawienia - Parametry systemu - Internet - HTTP"_s;
    // advice holds the address, whose escapes such as %20 look like place markers. One arg() call
    // with both texts fills %1 and %2 in a single pass and leaves those alone; chained calls
    // wouldn't.
    return reason.contains(AbortException().message())
               ? u"Nie udało się pobieranie danych ze strony "_s + advice
               : u"Przerwano pobieranie danych ze strony %1\r\nKod błędu:%2"_s.arg(advice, reason);
}

} // namespace

bool HTTPDownload(HttpClient &IdHTTP, const QString &FromHost, const QString &ToFile) {
    const QByteArray page = IdHTTP.get(FromHost);
    // An empty page is written too; downloadPage ignores the false that follows and answers saved.
    writeWholeFile(ToFile, page);
    return !page.isEmpty();
}

bool IdHTTPDownLoad(const QString &NazwaUrl, const QString &FileName, bool Silent, TDownloadMode Mode) {
    return downloadPage(NazwaUrl, FileName, Silent, Mode) == Download::saved;
}

Download downloadPage(const QString &url, const QString &fileName, bool silent, TDownloadMode mode) {
    if (!isOnThisMachine(url) && !(silent ? IsInternetConnected() : ConnectToInternetByModem()))
        return Download::unanswered;
    QFile::remove(systemPath(fileName)); // so a failure leaves no page of an earlier call
    // Stands outside the try block because the handler still asks it whether the server refused.
    HttpClient client;
    try {
        if (mode == dmProgramProxy)
            client.setProxy(proxyOfProgram());
        HTTPDownload(client, url, fileName);
        return Download::saved;
    } catch (const Exception &failure) {
        if (!silent)
            ErrorMsg(failureText(url, failure.message(), mode));
        return client.wasRefused() ? Download::refused : Download::unanswered;
    }
}

void WinInet_HttpGet(const QString &Url, QIODevice &Stream) {
    try {
        // Fetched first: if get() throws, neither seek() nor write() has touched the stream.
        const QByteArray page = HttpClient().get(Url);
        Stream.seek(0);
        Stream.write(page);
    } catch (const Exception &) { // whoever needs to know looks at what came
    }
}

QString WinInet_HttpGet(const QString &Url) {
    QBuffer page;
    page.open(QBuffer::ReadWrite);
    WinInet_HttpGet(Url, page);
    return fromCodePage1250(page.data());
}
