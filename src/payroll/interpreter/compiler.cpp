// Loading a position, and reading it by id.

#include "payroll/interpreter/compiler.h"

#include "payroll/system_fields/system_field.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

void linkFieldToComponent(int linkedField, int component) {
    for (size_t id = 1; id < tab_ob.size(); ++id)
        if (tab_ob[id] && (int(id) == linkedField || tab_ob[id]->link_skl == component))
            tab_ob[id]->link_skl = int(id) == linkedField ? component : 0;
}

void unlinkFields() {
    for (const std::unique_ptr<TPrzodek> &field : tab_ob)
        if (field)
            field->link_skl = 0;
}

} // namespace

TCompiler Compiler;

void TCompiler::Reset() {
    ++ResetCount;
    ++PositionsLoaded;
    components.clear();
    fields.clear();
    if (this == &Compiler) // the next list may be without the components that they were linked to
        unlinkFields();
    SklIde.clear();
    SysIde = {};
    corrected.forget();
    Source.contract = {};
    static_cast<PositionSwitches &>(Source) = {};
    static_cast<PositionExplanation &>(Source) = {};
    static_cast<LeaveAverages &>(Source) = {};
    // What is computed next may be no position at all, and a contract's pay is no difference to a list.
    Source.Korekta = Source.Korekta2 = false;
    Source.IKorListy = Source.IKorListy2 = 0;
    Source.adjusted.clear();
    CG = {};
    GlobalIKorListy2 = 0;
    CompilingKartUrl = Mode26 = Mode26A = Mode2022 = Mode2022A = PD2021Counted = false;
    PDM->ResetSklBuffer();
}

void TCompiler::Cancel() {
    --ResetCount;
    leavePosition();
}

// Its results stay. But whoever asks the personnel module from now on must not get what it kept for the
// position, and no list is left out of sums any more.
void TCompiler::leavePosition() {
    CompilingLista = false;
    GlobalIKorListy2 = 0;
}

void TCompiler::AddSystemowe(int Ide, double Ww, quint8 Korekta) {
    if (SystemoweCount() == slotCapacity || Ide > greatestFieldId)
        throw Exception(u"Brak miejsca na pole systemowe %1"_s.arg(Ide));
    fields.push_back(
        {.Systemowe = Ide, .SystemoweWw = Ww, .SystemoweKorekta = Korekta, .entered = Ww, .computed = Ww});
    if (Ide > 0)
        SysIde[size_t(Ide)] = SystemoweCount();
}

void TCompiler::AddSkladnik(int Ide, double Wz, double Ww, quint8 Korekta, const SlotCodes &Codes,
                            const QString &DefWz) {
    if (SkladnikCount() == slotCapacity)
        throw Exception(u"Brak miejsca na składnik %1"_s.arg(Ide));
    components.push_back({.Skladnik = Ide,
                          .SkladnikWz = Wz,
                          .SkladnikWw = Ww,
                          .loadedWz = Wz,
                          .fetchedWz = Wz,
                          .countedWz = Wz,
                          .SkladnikKorekta = Korekta,
                          .codes = Codes,
                          .SkladnikDefWz = DefWz});
    if (Ide > 0)
        SklIde.insert(Ide, SkladnikCount());
    // The field objects are shared: an old position, loaded in the middle of a run, must not take their
    // links.
    if (this != &Compiler)
        return;
    CreateObjects();
    linkFieldToComponent(Codes.SYS, Ide);
}

bool TCompiler::hasAnyField(std::initializer_list<int> ids) const {
    return std::ranges::any_of(ids, [this](int id) { return IstniejePole(id); });
}

void TCompiler::SetSys(int i, double value) {
    if (!IstniejePole(i))
        return;
    FieldSlot &slot = fieldAt(NrSys(i));
    if (slot.SystemoweKorekta == 0) {
        slot.SystemoweWw = slot.SystemoweDWw = value;
    } else if (slot.isFixed()) {
        slot.computed = value;
        showEntry(slot, isEntryInForce(i));
    }
}

bool TCompiler::SysKorekta(int i) const { return IstniejePole(i) && fields[size_t(NrSys(i) - 1)].isFixed(); }

double TCompiler::enteredOr(int i, double value) const {
    return SysKorekta(i) && isEntryInForce(i) ? fields[size_t(NrSys(i) - 1)].entered : value;
}

double TCompiler::valueOf(int id, double ComponentSlot::*value) const {
    const int slot = NrSklad(id);
    return slot > 0 ? components[size_t(slot - 1)].*value : 0;
}

double TCompiler::Pobierz_Skladnik(int ISkl, int id) const {
    return id == ISkl ? Pobierz_SkladnikWz(id) : Pobierz_SkladnikWw(id);
}

int TCompiler::FindInInfoSkl(int I_Skl) {
    const auto index = std::ranges::find(arrInfoSkl, I_Skl, &TInfoSkl::ISkl) - arrInfoSkl.begin();
    if (size_t(index) == arrInfoSkl.size())
        arrInfoSkl.emplace_back();
    return int(index);
}
