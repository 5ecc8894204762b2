// The scan over the tokens of a formula.

#include "payroll/formulas/formula.h"
#include "platform/system/exception.h"

#include <QVarLengthArray>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr char16_t condition = u'?', otherwise = u':';

int Priorytet(char16_t operation) {
    switch (operation) {
    case u'%':
    case u'!':
        return 20;
    case u'^':
        return 15;
    case u'*':
    case u'/':
        return 10;
    case u'-':
        return 8;
    case u'+':
        return 7;
    case u'&':
    case u'|':
        return 3;
    case condition:
    case otherwise:
        return 2;
    default:
        return 5; // the comparisons
    }
}

double Licz_wartosc(char16_t operation, double left, double right) {
    // clang-format off
    switch (operation) {
    case u'^': return std::pow(left, right);
    case u'*': return left * right;
    case u'/': return right == 0 ? 0 : left / right;
    case u'-': return left - right;
    case u'+': return left + right;
    case u'=': return left == right;
    case u'<': return left < right;
    case u'>': return left > right;
    case u'@': return left <= right;
    case u'#': return left >= right;
    case u'%': return left != right;
    case u'&': return left != 0 && right != 0;
    case u'|': return left == 1 || right == 1;
    case u'!': return right == 0;
    default: return 0;
    }
    // clang-format on
}

double finiteOnly(double value) {
    if (!std::isfinite(value))
        throw Exception(u"Wynik działania nie jest liczbą"_s);
    return value;
}

// The values and operators of one level of brackets. A value that is missing is 0, which makes a leading
// minus a sign.
class Stacks {
public:
    void push(double value) { values.push_back(finiteOnly(value)); }

    // Applies what binds tighter than the operator. False: a condition held, and the scan is over.
    bool arrive(char16_t operation) {
        const int priority = Priorytet(operation);
        const bool reduces = !operators.isEmpty() && priority < Priorytet(operators.back());
        while (reduces && !operators.isEmpty() && Priorytet(operators.back()) >= priority) {
            const char16_t waiting = popOperator();
            const double right = pop(), left = pop();
            if (waiting != condition) {
                push(Licz_wartosc(waiting, left, right));
            } else if (left != 0) {
                push(right);
                return false;
            } else {
                operators.clear();
            }
        }
        operators.push_back(operation);
        return true;
    }

    double finish() {
        while (!operators.isEmpty()) {
            const char16_t waiting = popOperator();
            if (waiting == otherwise)
                continue;
            const double third = waiting == condition ? pop() : 0, right = pop(), left = pop();
            if (waiting != condition)
                push(Licz_wartosc(waiting, left, right));
            else
                return left != 0 ? right : values.isEmpty() ? third : pop();
        }
        return pop();
    }

    double pop() {
        if (values.isEmpty())
            return 0;
        const double top = values.back();
        values.pop_back();
        return top;
    }

private:
    char16_t popOperator() {
        const char16_t top = operators.back();
        operators.pop_back();
        return top;
    }

    QVarLengthArray<double, 8> values;
    QVarLengthArray<char16_t, 8> operators;
};

} // namespace

double Formula::value(Scope &scope) const { return evaluate(tokens, scope); }

double Formula::evaluate(const Tokens &tokens, Scope &scope) {
    Stacks stacks;
    for (const Token &token : tokens) {
        if (token.kind != Token::Kind::operation)
            stacks.push(operand(token, scope));
        else if (!stacks.arrive(token.operation))
            return stacks.pop();
    }
    return stacks.finish();
}

double Formula::operand(const Token &token, Scope &scope) {
    if (token.kind == Token::Kind::number)
        return token.number;
    if (token.kind == Token::Kind::reference)
        return scope.component(token.component);
    if (token.kind == Token::Kind::bracket)
        return evaluate(token.inner.front(), scope);

    // Also for an unknown name: some built-ins claim the entries that they count.
    QVarLengthArray<double, 9> arguments;
    for (const Tokens &argument : token.inner)
        arguments.push_back(evaluate(argument, scope));
    return token.function
               ? scope.call(*token.function, token.name, {arguments.data(), size_t(arguments.size())})
               : 0;
}
