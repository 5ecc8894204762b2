/*
 * Converts between the library's own types and the packed records that hosts read and write by
 * layout. Helpers in HostRecords copy texts, lists and results into slots of fixed size and cut
 * what is too long. A specialization of HostArgument uses them to fill a host's array of field
 * records after the shared function has returned. The functions of Exported take the parameter
 * lists of hosts and pass on to RApi what it needs.
 */
#pragma once

#include "editions/shell.h"
#include "interface/r_api_addons.h"
#include "interface/r_api_field_info.h"
#include "interface/r_api_fields.h"
#include "interface/r_api_registrations.h"
#include "interface/r_api_seniority.h"
#include "platform/system/code_page_1250.h"

#include <cstring>

// The shared functions as hosts call them. Most are RApi's own; here and in exported_addons.h are those that
// hosts call with other arguments: records of the public header, lists of numbers, or some that have no
// effect.

static_assert(sizeof(TFieldStruct) == 2056);
static_assert(sizeof(TWynikOLGapi) == 3073 && offsetof(TWynikOLGapi, LDW) == 2796);

namespace HostRecords {

// A slot of a packed record may lie at any address.
inline void fillSlot(void *slot, const QString &text) {
    // One letter is kept back for the terminator. The length of Name stands for every slot, so a
    // slot passed here must not be smaller than Name.
    constexpr qsizetype longest = sizeof(TFieldStruct::Name) / sizeof(dadeve_char) - 1;
    const QString cut = text.left(longest);
    std::memcpy(slot, cut.utf16(), size_t(cut.size() + 1) * sizeof(dadeve_char));
}

inline void fillRecord(TFieldStruct &record, const RApi::FieldDescription &field) {
    fillSlot(record.Name, field.Name);
    fillSlot(record.FieldName, field.FieldName);
    fillSlot(record.DisplayLabel, field.DisplayLabel);
    fillSlot(record.Origin, field.Origin);
    record.Size = field.Size;
    record.DataType = field.DataType;
    record.FieldKind = field.FieldKind;
    fillSlot(record.KeyField, field.KeyField);
    fillSlot(record.LookupTableName, field.LookupTableName);
    fillSlot(record.LookupKeyField, field.LookupKeyField);
    fillSlot(record.LookupResultField, field.LookupResultField);
    record.Required = field.Required;
    record.ReadOnly = field.ReadOnly;
}

template <size_t size>
QString textIn(const char (&letters)[size]) {
    // The search for the terminator stops one byte before the end: an array of 4 filled with abcd
    // gives abc, and nothing beyond it is read.
    return fromCodePage1250({letters, qsizetype(::strnlen(letters, size - 1))});
}

// Writes no terminator, so the array must be zeroed beforehand, as GetMessage does; the cut to
// size - 1 bytes leaves the last zero standing.
template <size_t size>
void copyText(char (&letters)[size], const QString &text) {
    const QByteArray stored = toCodePage1250(text).left(size - 1);
    std::ranges::copy(stored, letters);
}

// Gives the highest index. By bytes, as the record is packed.
template <typename Entry, typename Value = std::identity>
int32_t flattenList(void *place, const std::vector<Entry> &list, Value value = {}) {
    // The capacity of LDW bounds every list, so the other arrays must have at least as many
    // places.
    const size_t count = std::min<size_t>(list.size(), sizeof(TWynikOLGapi::LDW) / sizeof(double));
    for (size_t i = 0; i < count; ++i) {
        const auto entry = std::invoke(value, list[i]);
        // The step is the size of the converted entry, which must therefore equal the element size
        // of the host's array.
        std::memcpy(static_cast<char *>(place) + i * sizeof entry, &entry, sizeof entry);
    }
    // An empty list gives 0 - 1 = -1, a list of three gives 2.
    return int32_t(count) - 1;
}

// Splits the days into two parallel arrays. Both calls cut at the same count, so the one index
// returned holds for both.
inline int32_t flattenDays(void *dates, void *minutes, const std::vector<TOLGDay> &days) {
    flattenList(dates, days, &TOLGDay::ADate);
    return flattenList(minutes, days, &TOLGDay::G);
}

// Places beyond the index in a len member keep what the host had there, so only that index tells
// where a list ends.
inline void flattenNorm(TWynikOLGapi &flat, const TWynikOLG &norm) {
    flat.LGodz = norm.LGodz;
    flat.LDni = norm.LDni;
    flat.SLGodz = norm.SLGodz;
    flat.LNGodz = norm.LNGodz;
    flat.SLNGodz = norm.SLNGodz;
    flat.NormaCzPracy = norm.NormaCzPracy;
    flat.NCzPDni = norm.NCzPDni;
    flat.lenDniPDN = flattenList(flat.DniPDN, norm.DniPDN);
    flat.lenNiedzP = flattenList(flat.NiedzP, norm.NiedzP);
    flat.lenLNOddN = flattenDays(flat.LNOddNd, flat.LNOddNg, norm.LNOddN);
    flat.lenLNOddS = flattenDays(flat.LNOddSd, flat.LNOddSg, norm.LNOddS);
    flat.lenLNOddW = flattenDays(flat.LNOddWd, flat.LNOddWg, norm.LNOddW);
    flat.lenPrzDob = flattenDays(flat.PrzDobd, flat.PrzDobg, norm.PrzDob);
    flat.lenPrzTyg = flattenDays(flat.PrzTygd, flat.PrzTygg, norm.PrzTyg);
    flat.lenDobaPrac = flattenDays(flat.DobaPracd, flat.DobaPracg, norm.DobaPrac);
    flat.lenLDW = flattenList(flat.LDW, norm.LDW);
    flat.DataOd = norm.DataOd;
    flat.DataDo = norm.DataDo;
    flat.Nadgodz150 = norm.Nadgodz150;
    flat.LowPrzTyg = norm.LowPrzTyg;
    flat.KodBledu = norm.KodBledu;
    flat.KoniecOkresu = norm.KoniecOkresu;
}

} // namespace HostRecords

// The vector starts empty for the function to fill. The argument is destroyed at the end of the
// call expression, and only then are the records written.
template <typename Text>
struct HostArgument<std::vector<RApi::FieldDescription> &, Text> {
    using Given = TFieldStruct *;
    std::vector<RApi::FieldDescription> value;
    Given records;

    explicit HostArgument(Given records) : records(records) {}
    ~HostArgument() {
        // The host must have room for as many records as there are fields, since no length is
        // passed; with a null pointer nothing is written.
        for (size_t i = 0; records && i < value.size(); ++i)
            HostRecords::fillRecord(records[i], value[i]);
    }
};

namespace Exported {

using namespace RApi;

inline constexpr auto GetTableFieldAsMemo = RApi::GetTableFieldAsString;

inline void StazNaDzien(int IZatrudnienie, int mode, TDateTime OdDnia, TDateTime NaDzien,
                        dadeve_periods *Staze) {
    RApi::StazNaDzien(IZatrudnienie, mode, OdDnia, NaDzien, Staze);
}
inline void GetStaz(int Staz, int Mode, TDateTime ADate, dadeve_period *P) {
    RApi::GetStaz(Staz, Mode, ADate, P);
}
inline TDateTime WhenStaz(int Staz, const dadeve_period *P) { return RApi::WhenStaz(Staz, P); }

inline void OblLimituGodz(bool check, int GrafikIdx, bool AOdprac, bool OneMonth, TWynikOLGapi *wynikOLGP) {
    if (const auto norm = RApi::OblLimituGodz(check, GrafikIdx, AOdprac, OneMonth); norm && wynikOLGP)
        HostRecords::flattenNorm(*wynikOLGP, *norm);
}
// The unnamed numbers are dropped but hold the places of the others: X_IKalendarz has to stay the
// twelfth argument.
inline void FillGlobalECP(int, int Year, int Month, int Od, int Do, int, int, int, int, int, int,
                          int X_IKalendarz) {
    RApi::FillGlobalECP(Year, Month, Od, Do, X_IKalendarz);
}
inline void FillKartaPracy(int Rok, int Mc, int, int, int, int, int, int, int) {
    RApi::FillKartaPracy(Rok, Mc);
}
inline void FillFromPlan(int Rok, int Mc, int, int) { RApi::FillFromPlan(Rok, Mc); }

inline bool GetMessage(dadeve_control_message *Message) {
    TControlMsg taken;
    // Checked first, so that a call without a record does not ask for a message at all. Without a
    // message the record stays untouched.
    if (!Message || !RApi::GetMessage(&taken))
        return false;
    *Message = {};
    HostRecords::copyText(Message->Form, taken.Form);
    HostRecords::copyText(Message->Name, taken.Name);
    HostRecords::copyText(Message->SParam, taken.SParam);
    Message->Msg = taken.Msg;
    Message->WParam = taken.WParam;
    Message->LParam = taken.LParam;
    return true;
}
inline void SendMessage(const dadeve_control_message *Message) {
    using HostRecords::textIn;
    if (Message)
        RApi::SendMessage({textIn(Message->Form), textIn(Message->Name), Message->Msg, Message->WParam,
                           Message->LParam, textIn(Message->SParam)});
}

} // namespace Exported
