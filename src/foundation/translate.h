#pragma once

#include <QString>

// The system's messages are written in Polish. With another interface language they are put together from the
// phrases of that language's table, else translated by a web service, which a library without windows never
// asks.

// Kinds of messages, each with phrases of its own.
enum class MessageKind : quint8 { Info = 1, Warning = 2, Error = 3, Confirm = 4, Details = 5 };

// The message itself when there is no translation, or when the tables can't be read.
QString TranslateKomunikat(const QString &message, MessageKind kind);

// The table of a language's phrases and control texts; languages count from 1 as mainLanguageIde does.
QString languageTable(int language);
// By the phrases of that table alone. Throws when it can't be read.
QString translatedByPhrases(const QString &message, int language, MessageKind kind);

// Languages are "pl", "en", "de", "fr", "ru", "cs". Lines are translated one by one, and each then ends with
// CR LF. A text of more than 1000 characters gives a single no-break space. A line for which the service has
// no answer stays as it is, and hasFailed becomes true.
QString TranslateText(const QString &text, const QString &sourceLanguage, const QString &targetLanguage,
                      bool *hasFailed = nullptr);
QString _TranslateText(const QString &line, const QString &sourceLanguage, const QString &targetLanguage,
                       bool *hasFailed = nullptr);
// The built-in words of reports, into English only; empty when the text is none of them.
QString _TranslateBibl(const QString &text, const QString &sourceLanguage, const QString &targetLanguage);

QString serviceCodeOf(int language); // as above; languages count from 1

// Whether a phrase may begin behind, or end before, the character at the position (from 1). Places outside
// the text are such breaks too.
bool IsBreakCharFirst(const QString &text, int position);
bool IsBreakCharLast(const QString &text, int position);
