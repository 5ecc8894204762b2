#pragma once

#include <QString>

#include <compare>
#include <concepts>

// An amount counted in ten-thousandths, as the server's money type counts. Adding and subtracting are exact;
// whatever can leave a remainder says how it rounds: half away from zero at the fourth decimal.
class Money {
public:
    constexpr Money() = default;
    static constexpr Money fromTenThousandths(qint64 count) { return Money(count); }
    static constexpr Money fromInteger(qint64 units) { return Money(units * scale); }
    static Money fromInteger(std::floating_point auto) = delete; // it would lose the fraction unnoticed
    static Money fromDouble(double value);
    // Reads a number with "." as decimal point; throws when the text is none.
    static Money fromText(const QString &text);

    constexpr qint64 tenThousandths() const { return count; }
    double toDouble() const { return double(count) / scale; }
    // Shortest form with "." as decimal point: "12.5", "-3".
    QString toText() const;

    friend constexpr auto operator<=>(Money, Money) = default;
    constexpr Money operator-() const { return Money(-count); }
    Money &operator+=(Money other);
    Money &operator-=(Money other);
    friend Money operator+(Money a, Money b) { return a += b; }
    friend Money operator-(Money a, Money b) { return a -= b; }
    friend Money operator*(Money a, qint64 factor);
    friend Money operator*(Money a, Money b);
    // The factor would be cut to a whole number, and half a salary be none: say how the product is rounded.
    Money operator*(std::floating_point auto) const = delete;
    friend Money operator/(Money a, Money b); // throws on division by zero

    static constexpr qint64 scale = 10000;

private:
    explicit constexpr Money(qint64 tenThousandths) : count(tenThousandths) {}

    qint64 count = 0;
};
