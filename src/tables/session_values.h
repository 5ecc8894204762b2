#pragma once

#include <QString>

#include <span>

// What users' statements and the templates of documents write for a value of the session, "<USERIDE>" for
// one. Each kind of text knows more marks of its own; a name may hold an apostrophe.
struct SessionValue {
    QStringView mark;
    QString (*value)();
};
std::span<const SessionValue> sessionValues();

// None for a mark that isn't among them.
const SessionValue *findSessionValue(QStringView mark);
