#pragma once

#include <QByteArray>
#include <QString>

// A mail's body in the form in which it is sent, with the program's name at its end.

QByteArray htmlMailText(const QString &subject, const QString &body); // in code page 1250
QString plainMailText(const QString &body);

// A link by which the receiver of a workflow mail answers.
QString answerLink(const QString &token);
// The body without them. Whoever has caused the mail may read what is kept of it, but only the receiver may
// answer.
QString keptMailText(QString body);
