/*
 * All three lookups pass the insurer documents to registrationUnder and differ only in whether
 * they ask for a kind and in which part of the found registration they return.
 */
#include "hr/registers/registered_titles.h"

#include "hr/registers/title_in_force.h"
#include "personnel/insurance/insurer_documents.h"

namespace {

int kindOf(const std::optional<ZusDocument> &registration) { return registration ? registration->kind : -1; }

} // namespace

QString RegisteredTitles::ZUSTGetLKUEx(const QString &KTU, TDateTime DataOd, TDateTime DataDo) {
    const auto registration = registrationUnder(KTU, std::nullopt, insurerDocuments(), DataOd, DataDo);
    return registration ? registration->title : QString();
}

int RegisteredTitles::ZUSTGetRKUEx(const QString &KTU, TDateTime DataOd, TDateTime DataDo) {
    return kindOf(registrationUnder(KTU, std::nullopt, insurerDocuments(), DataOd, DataDo));
}

// Rodzaj is a preference: without a registration of that kind the last one in the period answers,
// so the result may differ from Rodzaj.
int RegisteredTitles::ZUSTGetRKUEx2(const QString &KTU, int Rodzaj, TDateTime DataOd, TDateTime DataDo) {
    return kindOf(registrationUnder(KTU, Rodzaj, insurerDocuments(), DataOd, DataDo));
}
