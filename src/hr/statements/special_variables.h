#pragma once

#include <QString>

// The text of a stored statement with the values of the session in place of its special variables, such as
// "<USERIDE>" or "<PRACOWNICY/p.FILTER>".
QString PodstawZmienneSpecjalne(const QString &text);
