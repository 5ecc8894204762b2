/*
 * Describes two parallel families of tables, one for work plans and one for leave plans. Each has
 * a header component without a master, and detail components that follow the header's source
 * through the column X_I_GrafikP. Employee rows of both families share one field list, so they
 * show the same names, calendar, post and superior. The in-memory table names no database table
 * and so gives its own column types; a comma-separated name declares several columns of one type,
 * which makes seven columns from its three entries.
 */
#pragma once

#include "hr/components/unit_fields.h"

// Work plans and leave plans.

namespace tables::administration {

// Used by GrafikPPracT and GrafikUrlPracT, so both tables must carry every key named here, and an
// added lookup must work for both. The employee and the superior are read from the same component,
// LDM.LkPracownikT, through different keys. Calendar, employment and post come from the employment
// row found by X_I_Zatr, not from the employee.
constexpr List<Field> plannedEmployeeFields = {
    {.name = u"Nazwisko",
     .label = u"Nazwisko i imię",
     .lookup = u"X_I_Pracownik -> LDM.LkPracownikT.Nazwisko_Imie"},
    {.name = u"Kalendarz", .lookup = u"X_I_Zatr -> LkZatrT.Kalendarz"},
    {.name = u"Zatrudnienie", .lookup = u"X_I_Zatr -> LkZatrT.AzNazwa"},
    {.name = u"Stanowisko", .lookup = u"X_I_Zatr -> LkZatrT.Stanowisko"},
    UNIT_NAMES,
    {.name = u"Przelozony",
     .label = u"Przełożony",
     .lookup = u"X_IPrzelozony -> LDM.LkPracownikT.Nazwisko_Imie"},
};

// All four values hang on the single key X_I_HCP, so pointing a row at another template changes
// them together. They are looked up, not stored with the plan, so an edit to the template shows in
// the plans that use it.
constexpr List<Field> plannedTemplateFields = {
    {.name = u"Nazwa", .lookup = u"X_I_HCP -> dtmTabele.tblHCPTempl.NAZWA"},
    {.name = u"NGP", .lookup = u"X_I_HCP -> dtmTabele.tblHCPTempl.NGP"},
    {.name = u"GWe", .lookup = u"X_I_HCP -> dtmTabele.tblHCPTempl.GWE"},
    {.name = u"GWy", .lookup = u"X_I_HCP -> dtmTabele.tblHCPTempl.GWY"},
};

// Parent of the employee rows, the templates and the days of a work plan. Those details name its
// source, GrafikPPlanyS, in text, so a rename here has to reach all three.
constexpr Component GrafikPPlanyT = {.name = u"GrafikPPlanyT",
                                     .table = u"GRAFIKPPLANY",
                                     .outwardName = u"PLANY PRACY",
                                     .details = u"Plany pracy",
                                     .confirmDelete = true};

// One row links a plan to a person and to one employment of that person, since X_I_Pracownik and
// X_I_Zatr are separate keys.
constexpr Component GrafikPPracT = {.name = u"GrafikPPracT",
                                    .table = u"GRAFIKPPRAC",
                                    .outwardName = u"POZYCJE PLANÓW PRACY",
                                    .details = u"Pozycje planów pracy",
                                    .master = {.source = u"GrafikPPlanyS", .column = u"X_I_GrafikP"},
                                    .fields = plannedEmployeeFields,
                                    .confirmDelete = true};

// Links a plan to its templates: the row supplies X_I_HCP, and plannedTemplateFields fetches the
// rest.
constexpr Component GrafikPHCPT = {.name = u"GrafikPHCPT",
                                   .table = u"GRAFIKPHCP",
                                   .outwardName = u"HCP PLANÓW PRACY",
                                   .details = u"HCP planów pracy",
                                   .master = {.source = u"GrafikPPlanyS", .column = u"X_I_GrafikP"},
                                   .fields = plannedTemplateFields,
                                   .confirmDelete = true};

// Unlike the other two details of the work plan, it does not set confirmDelete and adds no lookup
// fields.
constexpr Component GrafikPDzienT = {.name = u"GrafikPDzienT",
                                     .table = u"GRAFIKPDZIEN",
                                     .outwardName = u"ECP PLANÓW PRACY",
                                     .details = u"ECP planów pracy",
                                     .master = {.source = u"GrafikPPlanyS", .column = u"X_I_GrafikP"}};

// Parent of the leave plan details through GrafikUrlPlanyS.
constexpr Component GrafikUrlPlanyT = {.name = u"GrafikUrlPlanyT",
                                       .table = u"GRAFIKURLPLANY",
                                       .outwardName = u"PLANY URLOPU",
                                       .details = u"Plany urlopów",
                                       .confirmDelete = true};

// X_I_GrafikP has the same name as in the work plan details but holds the key of a leave plan
// here. A value of 5 in GRAFIKURLPRAC and a value of 5 in GRAFIKPPRAC therefore point to different
// headers.
constexpr Component GrafikUrlPracT = {.name = u"GrafikUrlPracT",
                                      .table = u"GRAFIKURLPRAC",
                                      .outwardName = u"POZYCJE PLANÓW URLOPU",
                                      .details = u"Pozycje planów urlopów",
                                      .master = {.source = u"GrafikUrlPlanyS", .column = u"X_I_GrafikP"},
                                      .fields = plannedEmployeeFields,
                                      .confirmDelete = true};

// Lives in memory: the days of the work plan that is being edited.
constexpr Component GrafikPTempT = {.name = u"GrafikPTempT",
                                    .details = u"HCP planu pracy - tabela pomocnicza w pamięci",
                                    .fields = {
                                        {.name = u"X_I, X_I_Pracownik, X_I_Zatr", .type = Type::integer},
                                        {.name = u"X_I_HCP, Rok", .type = Type::integer},
                                        {.name = u"Mc, Dzien", .type = Type::smallint},
                                    }};

// The leave counterpart of GrafikPDzienT. It has neither an outward name nor details, so it can be
// referred to only by its component name.
constexpr Component GrafikUDzienT = {.name = u"GrafikUDzienT",
                                     .table = u"GRAFIKUDZIEN",
                                     .master = {.source = u"GrafikUrlPlanyS", .column = u"X_I_GrafikP"}};

} // namespace tables::administration
