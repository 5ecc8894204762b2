/*
 * Sends one text to a translation web service as an HTTP POST and hands back either the
 * translation or a Polish reason. Empty text or a missing language is settled before any request
 * is made. What is thrown as Exception becomes an ordinary failed answer, so callers test success
 * instead of catching.
 */
#include "foundation/translation_service.h"

#include "foundation/main_var.h"
#include "platform/net/http_client.h"
#include "platform/system/exception.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

using namespace Qt::StringLiterals;

ServiceAnswer translateByService(const QString &text, const QString &sourceLanguage,
                                 const QString &targetLanguage) {
    if (text.isEmpty())
        return {true, {}};
    if (sourceLanguage.isEmpty() || targetLanguage.isEmpty())
        return {false, u"Nie podano języka(-ów) do tłumaczenia."_s};
    const QString address = MainVar::mainTranslateAddr.isEmpty()
                                ? u"https://api.cognitive.microsofttranslator.com"_s
                                : MainVar::mainTranslateAddr;
    // The body is an array of one object, so the reading below takes element 0.
    const QJsonArray question = {QJsonObject{{u"Text"_s, text}}};
    try {
        const QByteArray answer = HttpClient().post(
            u"%1/translate?api-version=3.0&From=%2&To=%3"_s.arg(address, sourceLanguage, targetLanguage),
            QJsonDocument(question).toJson(QJsonDocument::Compact),
            {"Ocp-Apim-Subscription-Key: " + MainVar::mainTranslateKey.toUtf8(),
             "Content-Type: application/json; charset=UTF-8", "Accept: application/json"});
        // Missing elements give undefined values and finally an empty string, which the next line
        // counts as failure.
        const QString translation =
            QJsonDocument::fromJson(answer)[0][u"translations"_s][0][u"text"_s].toString();
        return {!translation.isEmpty(), translation.left(8192)};
    } catch (const Exception &) {
        return {false, u"Błąd podczas łączenia z serwisem tłumaczącym."_s};
    }
}
