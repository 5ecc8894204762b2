#pragma once

#include <QStringView>

// What certificates of work say of a man or of a woman.
struct CertificateWords {
    QStringView employee, worked;
    QStringView tookNone, usedNone, servedNone, workedNone, wasNot; // in the place of a figure or a period
    static constexpr QStringView none = u"brak", notApplicable = u"nie dotyczy";
};

constexpr CertificateWords certificateWords(bool isMan) {
    return isMan ? CertificateWords{.employee = u"pracownik",
                                    .worked = u"wykonywał",
                                    .tookNone = u"nie wykorzystał",
                                    .usedNone = u"nie korzystał",
                                    .servedNone = u"nie odbył",
                                    .workedNone = u"nie wykonywał",
                                    .wasNot = u"nie był"}
                 : CertificateWords{.employee = u"pracownica",
                                    .worked = u"wykonywała",
                                    .tookNone = u"nie wykorzystała",
                                    .usedNone = u"nie korzystała",
                                    .servedNone = u"nie odbyła",
                                    .workedNone = u"nie wykonywała",
                                    .wasNot = u"nie była"};
}

// Stands where nothing is to be said.
inline constexpr QStringView hyphens = u"-------------------------------------------------";
