#pragma once

#include <QByteArray>
#include <QString>

// A mail's body in the form in which it is sent, with the program's name at its end.

QByteArray htmlMailText(const QString &subject, const QString &body); // in code page 1250
QString plainMailText(const QString &body);
