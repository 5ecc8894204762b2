#pragma once

#include <QString>

#include <optional>

// Asks the web service for a translation; none when it fails. MainVar::mainTranslateAddr and mainTranslateKey
// say where and with which subscription.
std::optional<QString> translateByService(const QString &text, const QString &sourceLanguage,
                                          const QString &targetLanguage);
