#pragma once

#include <QString>

struct ServiceAnswer {
    bool success = false;
    QString text; // the translation, or why there is none
};

// Asks the web service for a translation. MainVar::mainTranslateAddr and mainTranslateKey
// say where and with which subscription.
ServiceAnswer translateByService(const QString &text, const QString &sourceLanguage,
                                 const QString &targetLanguage);
