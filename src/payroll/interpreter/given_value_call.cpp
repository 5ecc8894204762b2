#include "payroll/interpreter/given_value_call.h"

#include "payroll/formulas/formula.h"

namespace {

QStringView firstCall(QStringView formula, QStringView nameAndBracket) {
    const qsizetype start = formula.indexOf(nameAndBracket);
    return start < 0
               ? QStringView()
               : formula.mid(start, closingBracket(formula, start + nameAndBracket.size() - 1) + 1 - start);
}

int argumentCount(QStringView call) {
    int depth = 0, count = 1;
    for (const QChar c : call) {
        depth += (c == u'(') - (c == u')');
        count += c == u',' && depth == 1;
    }
    return count;
}

} // namespace

QString givenValueCall(const QString &mainFormula) {
    if (const QStringView seniority = firstCall(mainFormula, u"staz("); !seniority.isEmpty())
        return seniority.toString();
    const QStringView piecework = firstCall(mainFormula, u"akrd(");
    return argumentCount(piecework) == 2 ? piecework.toString() : QString();
}
