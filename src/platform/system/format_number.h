#pragma once

#include "platform/system/money.h"
#include "platform/system/regional_formats.h"

#include <QByteArray>
#include <QStringView>

#include <optional>

// A number taken apart into decimal digits, so that halves round away from zero as people round them.
class DecimalDigits {
public:
    DecimalDigits(double value); // throws for infinity and for what is no number
    DecimalDigits(Money value);

    // Keeps so many decimals and at most so many digits in all.
    DecimalDigits rounded(int decimals, int significant = 18) const;
    bool isZero() const { return digits.isEmpty(); }
    bool isNegative() const { return negative; }
    int magnitude() const { return point; }  // digits before the decimal point; 0 and less for values below 1
    QString integerPart() const;             // empty for values below 1
    QString fraction(int minimum = 0) const; // without the zeros at its end beyond the minimum
    DecimalDigits scaled(int places) const;  // times 10 to this power

private:
    QByteArray digits; // without zeros at either end
    int point = 0;     // place of the decimal point among them
    bool negative = false;
};

// Shortest form: "8", "0,5", "1E-5".
QString floatToStr(const DecimalDigits &value, int significant = 15,
                   const RegionalFormats &formats = regionalFormats());
inline QString currToStr(Money amount) { return floatToStr(amount, 19); }

// With separated thousands and exactly so many decimals: "1 234,50".
QString formatAmount(const DecimalDigits &value, int decimals = 2,
                     const RegionalFormats &formats = regionalFormats());

// Writes a number by a mask of up to three sections: "positive;negative;zero". "0" is a digit that always
// shows, "#" one that shows when it counts, "." the decimal separator, "," anywhere asks for separated
// thousands, quoted text and all else stand for themselves. A missing or empty section falls back to the
// first, an empty mask to the shortest form. What rounds to zero is zero.
QString formatFloat(QStringView mask, const DecimalDigits &value,
                    const RegionalFormats &formats = regionalFormats());

// Reading knows the regional decimal separator only, and no separated thousands.
std::optional<double> readFloat(QStringView text, const RegionalFormats &formats = regionalFormats());
std::optional<Money> readCurrency(QStringView text, const RegionalFormats &formats = regionalFormats());
// The same, but a text that is none throws.
double strToFloat(QStringView text, const RegionalFormats &formats = regionalFormats());
Money strToCurr(QStringView text, const RegionalFormats &formats = regionalFormats());
