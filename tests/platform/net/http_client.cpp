/*
 * Fetches and posts pages with HttpClient against a local server whose replies show what the
 * client sent. answer() handles one request per connection, and its paths cover redirects,
 * cookies, an echo and a missing page. The same function also plays the proxy, since a request for
 * a full address is echoed too.
 */
#include "platform/net/http_client.h"
#include "platform/system/exception.h"
#include "support/local_server.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// Answers one question: "/move" leads on to "/", "/echo" gives back what came, "/" asks for its cookie.
void answer(Peer &peer) {
    const QByteArray question = peer.readLine();
    QByteArray headers, body;
    qsizetype size = 0;
    // An empty line ends the headers. The body is read only where it is echoed, by the length
    // noted here; "content-length:" has 15 characters.
    for (QByteArray line = peer.readLine(); !line.isEmpty(); line = peer.readLine()) {
        headers += line + '\n';
        if (line.toLower().startsWith("content-length:"))
            size = line.sliced(15).trimmed().toInt();
    }
    // `status` goes in front of a line break, so a reply can bring further headers along in it.
    const auto reply = [&](const QByteArray &status, const QByteArray &content) {
        peer.write("HTTP/1.1 " + status + "\r\nConnection: close\r\nContent-Length: " +
                   QByteArray::number(content.size()) + "\r\n\r\n" + content);
    };
    if (question.startsWith("GET /move "))
        reply("302 Found\r\nSet-Cookie: seen=1\r\nLocation: /", {});
    else if (question.startsWith("GET /out "))
        reply("302 Found\r\nLocation: file:///etc/passwd", {});
    else if (question.startsWith("POST /echo ") || question.startsWith("GET http:"))
        reply("200 OK", question + '\n' + headers + peer.read(size));
    else if (question.startsWith("GET / "))
        reply("200 OK", headers.contains("Cookie: seen=1") ? "again" : QByteArray("new\0!", 5));
    else
        reply("404 Not Found", "nothing");
}

} // namespace

TEST(HttpClient, FetchesPages) {
    const LocalServer server(answer);
    const QString address = u"http://127.0.0.1:%1"_s.arg(server.port);
    HttpClient client;
    client.setProxy({}); // whatever the machine that runs the tests has set
    // The zero byte inside shows that the body is kept by length and not cut like a C string.
    EXPECT_EQ(client.get(address), QByteArray("new\0!", 5));
    // The redirect sets the cookie, and "again" proves that it was both followed and sent back.
    EXPECT_EQ(client.get(address + u"/move"_s), "again");
    const QByteArray echo =
        client.post(address + u"/echo"_s, "[\"żółć\"]", {"Content-Type: application/json"});
    EXPECT_TRUE(echo.contains("Content-Type: application/json") && echo.endsWith("\n[\"żółć\"]"))
        << echo.data();
    EXPECT_EQ(client.get(address), "again"); // no longer a post

    // A missing page, a redirect to a file, a file address and a port without an answer must all
    // end in an exception.
    for (const QString &wrong :
         {address + u"/none"_s, address + u"/out"_s, u"file:///etc/passwd"_s, u"http://127.0.0.1:1/"_s})
        EXPECT_THROW(client.get(wrong), Exception) << wrong.toStdString();
}

TEST(HttpClient, GoesThroughAProxy) {
    const LocalServer server(answer);
    HttpClient client;
    // The server stands in for the proxy, so the host asked for below need not exist.
    client.setProxy({.host = u"127.0.0.1"_s, .port = server.port, .user = u"jan"_s, .password = u"tajne"_s});
    const QByteArray answer = client.get(u"http://bank.test/kursy a.xml"_s);
    EXPECT_TRUE(answer.startsWith("GET http://bank.test/kursy%20a.xml ")) << answer.data();
    EXPECT_TRUE(answer.contains("Proxy-Authorization: Basic " + QByteArray("jan:tajne").toBase64()));
}
