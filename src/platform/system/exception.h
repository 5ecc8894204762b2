#pragma once

#include <QString>

#include <exception>

// Every failure inside the system: its text is the message for the user.
class Exception : public std::exception {
public:
    explicit Exception(QString message) : text(std::move(message)), utf8(text.toUtf8()) {}

    const QString &message() const { return text; }
    const char *what() const noexcept override { return utf8.constData(); }

private:
    QString text;
    QByteArray utf8;
};

// A silent abort: the operation is cancelled without a message. Callers tell it by this text as well.
class AbortException : public Exception {
public:
    AbortException() : Exception(QStringLiteral("Operation aborted")) {}
};

// A failure that the database, its server or a dataset reports.
class DatabaseError : public Exception {
public:
    explicit DatabaseError(QString message, int nativeCode = 0)
        : Exception(std::move(message)), nativeCode(nativeCode) {}

    int nativeCode; // the server's message number, 0 when there is none
};
