#pragma once

#include "foundation/main_var.h"
#include "foundation/reported_reason.h"
#include "platform/dataset/dataset.h"

#include <QScopedValueRollback>

#include <optional>

// What the exported functions do stands in the namespace RApi, on QString, for every edition of the library.
// Each such function runs its work inside the one guard, which turns a failure into an answer and a text:
//
//     bool RApi::TableNext(int Handle) {
//         mainLastError.clear();
//         return guarded(false, InExport{u"TableNext", Handle}, [&] { ... return true; });
//     }
//
// A new export: see editions/exports.inc.
namespace RApi {

// Wordings of a failure. Any function from the failure's own text to the text for the host will do.

// "text (Name)", "text (Name(7))", "text (Name(7,argument))", "text (Name(argument))". Costs nothing until
// used.
struct InExport {
    QStringView name;
    std::optional<int> handle;
    std::optional<QStringView> argument;

    QString operator()(const QString &text) const;
};

using ::reasonLeftByRule;

// "description (reason)"
struct Described {
    QString description;

    QString operator()(const QString &text) const;
};

inline QString bareText(const QString &text) { return text; }

QString textOfCaughtFailure(); // of any kind; only inside a catch block

template <typename Result, typename Wording, typename Work>
Result guarded(Result onFailure, const Wording &wording, Work &&work) {
    // What an export enters by itself is the work of its rules. Those that change a table's row for the host
    // say so.
    const QScopedValueRollback atWork(TDataSet::RulesAtWork, TDataSet::RulesAtWork + 1);
    try {
        return work();
    } catch (...) {
        MainVar::mainLastError = wording(textOfCaughtFailure());
        return onFailure;
    }
}

// For work without an answer.
template <typename Wording, typename Work>
void guarded(const Wording &wording, Work &&work) {
    guarded(false, wording, [&] {
        work();
        return true;
    });
}

// A failure that the function found itself: return refused(0, u"Brak tabeli"_s);
template <typename Result>
Result refused(Result answer, const QString &reason) {
    MainVar::mainLastError = reason;
    return answer;
}

} // namespace RApi
