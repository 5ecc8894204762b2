// PRINT and RAISERROR. A session hands on errors only; what merely informs is computed and dropped.
#include "platform/sqlserver/run/interpreter.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

constexpr int lowestErrorSeverity = 11;

// Fills in %s, %d, %i and %u, with width and precision as in C.
QString filledIn(const QString &message, QStringList arguments) {
    // Groups: 1 is the minus, 2 the zero, 3 the width, 4 the precision and 5 the letter. %%
    // matches without any of them, so the loop handles it before it reads a group.
    static const QRegularExpression place(uR"(%(?:%|(-?)(0?)(\d{0,3})(?:\.(\d+))?[hl]?([sdiu])))"_s);
    QString text;
    qsizetype done = 0;
    for (const QRegularExpressionMatch &match : place.globalMatch(message)) {
        text += QStringView(message).sliced(done, match.capturedStart() - done);
        done = match.capturedEnd();
        if (match.captured() == u"%%") {
            text += u'%';
            continue;
        }
        // Each place takes the next argument, so their order has to be that of the message; once
        // they run out, (null) stands in. The precision only shortens texts: %.3s makes abc of
        // abcdef.
        QString value = arguments.isEmpty() ? u"(null)"_s : arguments.takeFirst();
        if (match.hasCaptured(4) && match.captured(5) == u"s")
            value.truncate(match.captured(4).toInt());
        // A missing width reads as 0 and pads nothing, and a longer value is never cut. %05d makes
        // 00042 of 42, and %-5d puts three spaces after it.
        const int width = match.captured(3).toInt();
        text += match.capturedLength(1) ? value.leftJustified(width)
                                        : value.rightJustified(width, match.capturedLength(2) ? u'0' : u' ');
    }
    return text + message.sliced(done);
}

} // namespace

void Interpreter::perform(const syntax::Print &print) {
    // The text is worked out only so that an error in the expression still reaches the client.
    textOf(*print.value);
    finished(0);
}

void Interpreter::perform(const syntax::RaiseError &raise) {
    const Typed message = evaluate(*raise.message);
    if (message.value.kind == Value::Kind::Integer)
        fail(Error::NotSupported, {u"RAISERROR with the number of a message"_s});
    QStringList arguments;
    for (const syntax::ExpressionPtr &argument : raise.arguments) {
        const Value value = evaluate(*argument, SqlType{ado::Type::NVarCharMax}).value;
        arguments << (value.isNull() ? u"(null)"_s : QString::fromUtf8(value.bytes));
    }
    // Severity 10 ends as a finished statement, 11 and above as an error with the filled-in
    // message.
    if (integerOf(*raise.severity) >= lowestErrorSeverity)
        fail(Error::Raised, {filledIn(QString::fromUtf8(message.value.bytes), arguments)});
    finished(0);
}

} // namespace sqlserver
