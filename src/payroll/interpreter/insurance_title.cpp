#include "payroll/interpreter/insurance_title.h"

using namespace Qt::StringLiterals;

namespace {

using Question = TitleChoice::Question;

TitleChoice ofAppointment(const TitleFacts &facts) {
    const QString stem = facts.ofAppointment();
    return {.code = stem.isEmpty() ? facts.registered : stem, .isStem = !stem.isEmpty()};
}

TitleChoice whenRegistered(const TitleFacts &facts) {
    const QString &contract = facts.ofContract, &registered = facts.registered;
    if (contract == registered || (contract.isEmpty() && !facts.needsTitle))
        return {.code = contract};
    if (contract.isEmpty())
        return facts.paysAppointment ? ofAppointment(facts) : TitleChoice{.code = registered};
    if (contract.left(4) == registered.left(4) || !facts.civilList)
        return {.question = Question::takeRegistered, .code = registered, .changed = true};
    return {.question = Question::probablyDeregistered,
            .code = deregisteredStem.toString(),
            .isStem = true,
            .changed = true};
}

TitleChoice whenNotRegistered(const TitleFacts &facts) {
    if (!facts.everRegistered())
        return {.code = facts.ofContract};
    if (facts.hasBase && facts.paysAppointment)
        return ofAppointment(facts);
    if (facts.storedAsDeregistered())
        return {.code = deregisteredStem.toString(), .isStem = true};
    if (facts.employmentEnded())
        return {.question = Question::deregistered, .code = deregisteredStem.toString(), .isStem = true};
    return {.code = facts.ofContract};
}

} // namespace

TitleChoice chooseInsuranceTitle(const TitleFacts &facts) {
    return facts.registered.isEmpty() ? whenNotRegistered(facts) : whenRegistered(facts);
}

QString appointmentStem(bool appointed, bool socialInsurance, bool healthInsurance) {
    if (!socialInsurance && !healthInsurance)
        return {};
    return appointed ? u"2250"_s : !socialInsurance ? u"2240"_s : healthInsurance ? u"2241"_s : u"2242"_s;
}
