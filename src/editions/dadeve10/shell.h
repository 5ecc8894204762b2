#pragma once

#include "interface/api_guard.h"

#include <dadeve10.h>

// An exported function of this edition is one call, in the file of its topic:
//
//     int32_t LoginUser(const dadeve_char *UserName, const dadeve_char *UserPassword) {
//         return shell(RApi::LoginUser, UserName, UserPassword);
//     }
//
// The type of each parameter of the shared function says how the host's argument is converted.

// Numbers and pointers go through as they are.
template <typename Parameter>
struct HostArgument {
    Parameter value;

    explicit HostArgument(Parameter given) : value(given) {}
};

// Flags and bytes: hosts may leave anything in the upper three bytes.
template <>
struct HostArgument<bool> {
    bool value;

    explicit HostArgument(int32_t flag) : value(quint8(flag) != 0) {}
};

template <>
struct HostArgument<quint8> {
    quint8 value;

    explicit HostArgument(int32_t byte) : value(quint8(byte)) {}
};

template <>
struct HostArgument<Money> {
    Money value;

    explicit HostArgument(dadeve_money amount) : value(Money::fromTenThousandths(amount)) {}
};

template <>
struct HostArgument<const QString &> {
    QString value;

    // Not fromUtf16: that takes a first character U+FEFF or U+FFFE for a mark of the byte order.
    explicit HostArgument(const dadeve_char *text) : value(QStringView(text).toString()) {}
};

// Results reach the host when the call is over, so one buffer may serve as an argument and for the result.
// Texts start empty, numbers as the host left them.
template <>
struct HostArgument<QString &> {
    QString value;
    dadeve_char *buffer;

    explicit HostArgument(dadeve_char *buffer) : buffer(buffer) {}
    ~HostArgument() {
        if (buffer)
            *std::copy_n(QStringView(value).utf16(), value.size(), buffer) = 0;
    }
};

template <typename Number>
requires std::is_arithmetic_v<Number>
struct HostArgument<Number &> {
    Number value;
    Number *place;

    explicit HostArgument(Number *place) : value(place ? *place : Number{}), place(place) {}
    ~HostArgument() {
        if (place)
            *place = value;
    }
};

template <typename Parameter>
Parameter passed(HostArgument<Parameter> &&argument) {
    return argument.value;
}

// The shared function guards its own work; what is left to fail here is the conversion.
template <typename Result, typename... Parameters, typename... Arguments>
Result shell(Result (*function)(Parameters...), Arguments... arguments) noexcept {
    try {
        return function(passed(HostArgument<Parameters>(arguments))...);
    } catch (...) {
        MainVar::mainLastError = RApi::textOfCaughtFailure();
        return Result();
    }
}
