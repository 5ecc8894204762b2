#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <QByteArray>
#include <QString>

#include <variant>
#include <vector>

// A moment, told apart from a plain number.
struct DateTimeValue {
    TDateTime moment = 0;
    friend auto operator<=>(const DateTimeValue &, const DateTimeValue &) = default;
};

// One value of any type that a column, a parameter or a search key can hold.
// A conversion that makes no sense throws; null converts to 0, false and the empty text. A text is read by
// the regional formats, a number also with "." as decimal point.
class Variant {
public:
    using Array = std::vector<Variant>;

    Variant() = default;
    Variant(std::nullptr_t) {}
    Variant(bool value) : held(value) {}
    Variant(int value) : held(qint64(value)) {}
    Variant(qint64 value) : held(value) {}
    Variant(double value) : held(value) {}
    Variant(Money value) : held(value) {}
    Variant(DateTimeValue value) : held(value) {}
    Variant(QString value) : held(std::move(value)) {}
    Variant(const char16_t *value) : held(QString::fromUtf16(value)) {}
    Variant(const void *) = delete; // "text" without its u would become true
    Variant(QByteArray value) : held(std::move(value)) {}
    Variant(Array values) : held(std::move(values)) {}
    static Variant dateTime(TDateTime moment) { return DateTimeValue{moment}; }

    bool isNull() const { return std::holds_alternative<std::monostate>(held); }
    template <typename T>
    bool holds() const {
        return std::holds_alternative<T>(held);
    }
    template <typename T>
    const T &as() const {
        return std::get<T>(held);
    }

    bool toBool() const;
    int toInt() const; // fractions round half to even
    qint64 toInt64() const;
    double toDouble() const;
    Money toMoney() const;
    TDateTime toDateTime() const;
    QString toString() const; // numbers and moments in the regional short form
    QByteArray toBytes() const;
    const Array &toArray() const;

    friend bool operator==(const Variant &, const Variant &) = default;

private:
    std::variant<std::monostate, bool, qint64, double, Money, DateTimeValue, QString, QByteArray, Array> held;
};
