#pragma once

#include "interface/api_guard.h"
#include "interface/working_day.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/nearest_letters.h"

#include <public_header.h>

#include <concepts>
#include <tuple>

// An exported function is made from a row of exports.inc. The type of each parameter of the shared function
// says what the host gives and how that is converted; only the form of its texts is the edition's choice.

// --- The forms of text

struct Utf16Text {
    using Letter = dadeve_char;

    // Not fromUtf16: that takes a first character U+FEFF or U+FFFE for a mark of the byte order.
    static QString read(const Letter *text) { return QStringView(text).toString(); }
    static void write(const QString &text, Letter *buffer) {
        *std::copy_n(QStringView(text).utf16(), text.size(), buffer) = 0;
    }
};

struct ByteText {
    using Letter = char;

    static QString read(const Letter *text) { return fromCodePage1250(text); }
    // Hosts have made room for as many letters as the text has, and its end counts more than the spelling.
    static void write(const QString &text, Letter *buffer) {
        const QString nearest = nearestInCodePage1250(text);
        *std::ranges::copy(toCodePage1250(nearest.size() > text.size() ? text : nearest), buffer).out = 0;
    }
};

// UTF-16 for functions that work on bytes. Callers have room for so many letters and the terminator.
template <qsizetype most>
struct Utf16OverBytes {
    using Letter = dadeve_char;

    static QString read(const Letter *text) { return Utf16Text::read(text); }
    static void write(const QString &text, Letter *buffer) {
        Utf16Text::write(nearestInCodePage1250(text).left(most), buffer);
    }
};

// --- What a host gives for each parameter

// Numbers and pointers go through as they are.
template <typename Parameter, typename Text>
struct HostArgument {
    using Given = Parameter;
    Parameter value;

    explicit HostArgument(Given given) : value(given) {}
};

// Hosts may leave anything in the upper bytes.
template <std::integral Narrow, typename Text>
requires(sizeof(Narrow) < sizeof(int32_t)) struct HostArgument<Narrow, Text> {
    using Given = int32_t;
    Narrow value;

    explicit HostArgument(Given given) : value(Narrow(given)) {}
};

template <typename Text>
struct HostArgument<bool, Text> {
    using Given = dadeve_flag;
    bool value;

    explicit HostArgument(Given flag) : value(quint8(flag) != 0) {}
};

template <typename Text>
struct HostArgument<Money, Text> {
    using Given = dadeve_money;
    Money value;

    explicit HostArgument(Given amount) : value(Money::fromTenThousandths(amount)) {}
};

template <typename Text>
struct HostArgument<const QString &, Text> {
    using Given = const typename Text::Letter *;
    QString value;

    explicit HostArgument(Given text) : value(text ? Text::read(text) : QString()) {}
};

// Results reach the host when the call is over, so one buffer may serve as an argument and for the result.
// Texts start empty, numbers as the host left them.
template <typename Text>
struct HostArgument<QString &, Text> {
    using Given = typename Text::Letter *;
    QString value;
    Given buffer;

    explicit HostArgument(Given buffer) : buffer(buffer) {}
    ~HostArgument() {
        if (buffer)
            Text::write(value, buffer);
    }
};

template <typename Number, typename Text>
requires std::is_arithmetic_v<Number>
struct HostArgument<Number &, Text> {
    using Given = Number *;
    Number value;
    Given place;

    explicit HostArgument(Given place) : value(place ? *place : Number{}), place(place) {}
    ~HostArgument() {
        if (place)
            *place = value;
    }
};

template <typename Parameter, typename Text>
Parameter passed(HostArgument<Parameter, Text> &&argument) {
    return argument.value;
}

template <typename Answer>
Answer forHost(Answer answer) {
    return answer;
}
inline dadeve_flag forHost(bool flag) { return flag; }
inline dadeve_money forHost(Money amount) { return amount.tenThousandths(); }

// --- The call

template <auto function, typename Text>
struct Shell;

template <typename Result, typename... Parameters, Result (*function)(Parameters...), typename Text>
struct Shell<function, Text> {
    template <size_t place>
    using Given = typename HostArgument<std::tuple_element_t<place, std::tuple<Parameters...>>, Text>::Given;

    // The shared function guards its own work; what is left to fail here is the conversion.
    static auto call(typename HostArgument<Parameters, Text>::Given... given) noexcept {
        if constexpr (std::is_void_v<Result>) {
            shielded([&] { function(passed(HostArgument<Parameters, Text>(given))...); });
        } else {
            decltype(forHost(std::declval<Result>())) answer{};
            shielded([&] { answer = forHost(function(passed(HostArgument<Parameters, Text>(given))...)); });
            return answer;
        }
    }

private:
    static void shielded(auto work) {
        try {
            RApi::followWorkingDay();
            work();
        } catch (...) {
            MainVar::mainLastError = RApi::textOfCaughtFailure();
        }
    }
};
