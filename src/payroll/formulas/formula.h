#pragma once

#include <QString>

#include <functional>
#include <span>
#include <vector>

struct BuiltIn;

// A formula of a pay component or system field, cut into tokens once and evaluated many times:
//
//     okr([1]*[2]/100,-2){+100}       [n] is component n; a braced part counts on pay lists only
//
// It is evaluated by one scan with a stack of values and a stack of operators, not as a tree. Stored formulas
// rely on what that scan gives: equal priorities group from the right (10-3-2 is 9), and both branches of
// C?A:B are evaluated unless A holds an operator.
class Formula {
public:
    // What a formula asks of the position.
    class Scope {
    public:
        virtual double component(int id) = 0;
        virtual double call(const BuiltIn &function, const QString &name,
                            std::span<const double> arguments) = 0;

    protected:
        ~Scope() = default;
    };
    using FindBuiltIn = const BuiltIn *(*)(QStringView name); // none: the call gives 0

    static constexpr int deepestNesting = 1000; // of brackets: each level takes room on the process's stack

    // Throws for a character outside the language and for brackets nested too deep.
    Formula(const QString &text, bool onPayList, FindBuiltIn findBuiltIn);

    double value(Scope &scope) const; // throws when a result is not finite

    // What the formula names: components by [n], where the function is empty, and the numbers that it gives
    // to calls, with their place among the arguments, from 0.
    using Mention = std::function<void(QStringView function, int number, size_t place)>;
    void eachMention(const Mention &mention) const { eachMention(tokens, mention); }

    // The first slip for which lists pay 0 without a word: a function or component that doesn't exist, or a
    // sign without a value behind it, as in "10%". Empty without one.
    QString slip(bool (*isComponent)(int id)) const { return slip(tokens, isComponent); }

private:
    struct Token;
    using Tokens = std::vector<Token>;
    struct Token {
        enum class Kind : quint8 { number, reference, bracket, call, operation } kind;
        char16_t operation = 0;
        int component = 0;
        double number = 0;
        const BuiltIn *function = nullptr;
        QString name; // of the function, or what stands for the component; an operation as written
        std::vector<Tokens> inner; // what a bracket holds; the arguments of a call
    };
    class Reader;

    static void eachMention(const Tokens &tokens, const Mention &mention);
    static QString slip(const Tokens &tokens, bool (*isComponent)(int id));
    static double evaluate(const Tokens &tokens, Scope &scope);
    static double operand(const Token &token, Scope &scope);

    Tokens tokens;
};

// At the start of an hourly or overtime formula: the component is not multiplied by hours.
inline constexpr QStringView amountMarker = u"{$G}";

// Where the bracket that opens at that place closes; the length of the text when it never does.
qsizetype closingBracket(QStringView text, qsizetype opening);

constexpr double Dod(double x) { return x > 0 ? x : 0; }
constexpr double Ujm(double x) { return x < 0 ? x : 0; }
constexpr double RMin(double a, double b) { return a < b ? a : b; }
constexpr double RMax(double a, double b) { return a > b ? a : b; }
