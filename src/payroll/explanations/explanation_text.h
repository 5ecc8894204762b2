#pragma once

#include "platform/system/money.h"

#include <QString>

// Pairs of a key and a value, as the programs that show explanations read them: "KEY=VALUE|". Their order
// matters, and keys may repeat.
class ExplanationText {
public:
    void DWM(const QString &Nazwa, const QString &Wartosc) { WM += Nazwa + u'=' + Wartosc + u'|'; }

    void amount(const QString &key, double value); // "1 234,50"
    void amount(const QString &key, Money value);
    void number(const QString &key, int value) { DWM(key, QString::number(value)); }
    void whole(const QString &key, double value); // rounded half to even
    void hundredths(const QString &key, double value) { whole(key, value * 100); }
    void month(const QString &key, int month); // its name, empty for any other number
    void flag(const QString &key, bool isSet) { DWM(key, isSet ? QStringLiteral("t") : QString()); }

    void append(const QString &pairs) { WM += pairs; }
    const QString &text() const { return WM; }

private:
    QString WM;
};
