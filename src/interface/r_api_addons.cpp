#include "interface/r_api_addons.h"

#include "foundation/addons/addon_session.h"
#include "foundation/addons/control_table.h"
#include "foundation/trace.h"
#include "platform/system/machine.h"

#include <QFileInfo>

#include <cmath>
#include <thread>

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace RApi {

namespace {

enum Answer { goOn = 11, breakOff = 12 }; // messages of the host

const QString mainWindow = u"PMainF"_s; // records and users' fields are described there

void setBounds(const TControlInfo &entry, ControlBounds bounds) {
    entry.set(TControlInfo::L, bounds.L);
    entry.set(TControlInfo::T, bounds.T);
    entry.set(TControlInfo::W, bounds.W);
    entry.set(TControlInfo::H, bounds.H);
}

// Runs on the entry of that name, which is added where it is missing. False when the table is full.
template <typename Work>
bool withEntry(const QString &window, const QString &name, Work &&work) {
    const auto table = ControlTable::ofWindow(window);
    const auto entry = table ? table->findOrAdd(name) : std::nullopt;
    if (!entry)
        return false;
    work(*entry);
    return true;
}

// What is common to all kinds of controls that are added.
void describe(const TControlInfo &entry, const char16_t *kind, const QString &parent, const QString &caption,
              ControlBounds bounds) {
    entry.set(TControlInfo::CType, QStringView(kind).toString());
    entry.set(TControlInfo::Parent, parent);
    entry.set(TControlInfo::Caption, caption);
    setBounds(entry, bounds);
    entry.set(TControlInfo::New, true);
    entry.announce(TControlInfo::Result, false);
}

void setState(const TControlInfo &entry, bool isEnabled, bool isVisible, bool isReadOnly) {
    entry.set(TControlInfo::Enabled, isEnabled);
    entry.set(TControlInfo::Visible, isVisible);
    entry.set(TControlInfo::ReadOnly, isReadOnly);
}

template <typename Write>
void setControl(const QString &form, const QString &name, ControlValue kind, Write &&write) {
    const bool isWritten = withEntry(form, name, [&](const TControlInfo &entry) {
        write(entry);
        entry.announce(TControlInfo::Result, false);
    });
    if (isWritten)
        Ask(Request::setControl, form, name, kind, 0, {});
}

template <typename Value, typename Read>
Value askControl(const QString &form, const QString &name, ControlValue kind, Read &&read) {
    Value value{};
    withEntry(form, name, [&](const TControlInfo &entry) {
        entry.announce(TControlInfo::Result, false);
        if (!UI_SendMessage({form, name, qint32(Request::getControl), kind}))
            return;
        while (!entry.awaited(TControlInfo::Result))
            std::this_thread::sleep_for(1ms);
        value = read(entry);
        entry.announce(TControlInfo::Result, false);
    });
    return value;
}

// Through an entry with a fixed name in the table of the main window. What a host doesn't answer in time, as
// it may show no such record, has no value.
template <typename Write, typename Read>
void askRecord(const QString &entryName, const TControlMsg &request, Write &&write, Read &&read) {
    withEntry(mainWindow, entryName, [&](const TControlInfo &entry) {
        write(entry);
        entry.announce(TControlInfo::Result, false);
        if (!UI_SendMessage(request))
            return;
        constexpr int rounds = 100;
        for (int round = 0; round < rounds && !entry.awaited(TControlInfo::Result); ++round)
            std::this_thread::sleep_for(5ms);
        if (entry.awaited(TControlInfo::Result))
            read(entry);
        entry.announce(TControlInfo::Result, false);
    });
}

constexpr auto nothing = [](const TControlInfo &) {};

template <typename Value, typename Read>
Value fieldValue(const QString &table, const QString &field, ControlValue kind, Read &&read) {
    Value value{};
    askRecord(u"UI_GetFieldValue"_s, {table, field, qint32(Request::getField), kind}, nothing,
              [&](const TControlInfo &entry) { value = read(entry); });
    return value;
}

template <typename Write>
void setField(const QString &table, const QString &field, ControlValue kind, Write &&write) {
    askRecord(u"UI_SetFieldValue"_s, {table, field, qint32(Request::setField), kind}, write, nothing);
}

QString textOf(const TControlInfo &entry) { return entry[TControlInfo::Text]; }
int integerOf(const TControlInfo &entry) { return entry[TControlInfo::IntVal]; }
bool flagOf(const TControlInfo &entry) { return entry[TControlInfo::IntVal] != 0; }
double floatOf(const TControlInfo &entry) { return entry[TControlInfo::FloatVal]; }

auto writeText(const QString &value) {
    return [&value](const TControlInfo &entry) { entry.set(TControlInfo::Text, value); };
}
auto writeInteger(int value) {
    return [value](const TControlInfo &entry) { entry.set(TControlInfo::IntVal, value); };
}
auto writeFloat(double value) {
    return [value](const TControlInfo &entry) { entry.set(TControlInfo::FloatVal, value); };
}

// Waits for one of these messages; others that come meanwhile are dropped.
TControlMsg awaitMessage(std::initializer_list<int> awaited) {
    while (true) {
        std::this_thread::sleep_for(1ms);
        if (const auto message = UI_GetMessage(); message && std::ranges::count(awaited, message->Msg))
            return *message;
    }
}

int halves(int low, int high) { return int(quint32(quint16(high)) << 16 | quint16(low)); }

} // namespace

void AddonIsWorking() { UI_AddonIsWorking(QFileInfo(programFile()).completeBaseName()); }
bool InitMessageQueue() { return UI_InitMessageQueue(); }
int MessageCount() { return UI_MessageCount(); }
void SendMessage(const TControlMsg &message) { UI_SendMessage(message); }
void DestroyMessageQueue() { UI_DestroyMessageQueue(); }

bool GetMessage(TControlMsg *message) {
    const auto taken = UI_GetMessage();
    if (taken)
        *message = *taken;
    return taken.has_value();
}

void AddControl(const char16_t *CType, const QString &FormName, const QString &ParentName,
                const QString &ControlName, const QString &Caption, ControlBounds bounds, int Tag,
                double increment) {
    withEntry(FormName, ControlName, [&](const TControlInfo &entry) {
        describe(entry, CType, ParentName, Caption, bounds);
        entry.set(TControlInfo::Tag, Tag);
        entry.set(TControlInfo::FloatVal, increment);
    });
}

void AddSpinEdit(const QString &FormName, const QString &ParentName, const QString &ControlName,
                 ControlBounds bounds, int MinValue, int MaxValue, double Increment) {
    AddControl(u"spinedit", FormName, ParentName, ControlName, {}, bounds, halves(MinValue, MaxValue),
               Increment);
}

void AddListControl(const char16_t *CType, const QString &FormName, const QString &ParentName,
                    const QString &ControlName, const QString &Data, ControlBounds bounds, int Cols) {
    writeItemText(FormName, ControlName, Data);
    AddControl(CType, FormName, ParentName, ControlName, {}, bounds, int(Data.size()), Cols);
}

void AddDBControl(const char16_t *CType, const QString &FormName, const QString &ParentName,
                  const QString &ControlName, const QString &FieldName, const QString &Caption,
                  ControlBounds bounds) {
    withEntry(FormName, ControlName, [&](const TControlInfo &entry) {
        describe(entry, CType, ParentName, Caption, bounds);
        entry.set(TControlInfo::FName, FieldName);
        entry.set(TControlInfo::Tag, 0);
    });
}

void SetControlPosAndSize(const QString &FormName, const QString &ControlName, ControlBounds bounds) {
    withEntry(FormName, ControlName, [&](const TControlInfo &entry) {
        setBounds(entry, bounds);
        setState(entry, true, true, false);
        entry.set(TControlInfo::New, false);
        entry.announce(TControlInfo::Result, false);
    });
}

void SetControlEnableOrVisible(const QString &FormName, const QString &ControlName, bool E, bool V, bool R) {
    withEntry(FormName, ControlName, [&](const TControlInfo &entry) {
        setState(entry, E, V, R);
        entry.announce(TControlInfo::Result, false);
    });
}

void AddUserField(const QString &TableName, const QString &FieldName, const QString &DisplayLabel,
                  quint8 FieldType, int Size, bool Visible, bool ReadOnly, const QString &lookup) {
    const auto table = ControlTable::ofWindow(mainWindow);
    const auto entry = table ? table->findOrAdd(FieldName, TableName) : std::nullopt;
    if (!entry)
        return;
    entry->set(TControlInfo::CType, u"field"_s);
    entry->set(TControlInfo::Caption, DisplayLabel);
    entry->set(TControlInfo::L, Size);
    entry->set(TControlInfo::T, FieldType);
    entry->set(TControlInfo::Visible, Visible);
    entry->set(TControlInfo::ReadOnly, ReadOnly);
    entry->set(TControlInfo::New, true);
    if (!lookup.isEmpty())
        entry->set(TControlInfo::Text, lookup);
}

void CreateUserTable(const QString &Name, const QString &TableName, const QString &MasterTable, quint8 Kind,
                     bool Bin, bool LPR, bool Visible, bool Auto) {
    withEntry(mainWindow, Name, [&](const TControlInfo &entry) {
        entry.set(TControlInfo::Parent, TableName);
        entry.set(TControlInfo::CType, u"table"_s);
        entry.set(TControlInfo::Caption, MasterTable);
        entry.set(TControlInfo::L, Kind);
        entry.set(TControlInfo::T, Auto);
        setState(entry, LPR, Visible, Bin);
        entry.set(TControlInfo::New, true);
    });
}

void Ask(Request request, const QString &Form, const QString &Name, int WParam, int LParam,
         const QString &SParam) {
    UI_SendMessage({Form, Name, qint32(request), WParam, LParam, SParam});
}

void ShowForm(const QString &Name, const QString &Caption, int Left, int Top, int Width, int Height) {
    Ask(Request::showForm, {}, Name, halves(Left, Top), halves(Width, Height), Caption);
}

void MessageBox(int Ide, const QString &Caption) {
    WriteDebugLine(u"MessageBox"_s);
    if (UI_SendMessage({.Msg = qint32(Request::messageBox) + Ide, .SParam = Caption}))
        awaitMessage({goOn});
}

int ConfirmBox(const QString &Caption, quint16 Param) {
    WriteDebugLine(u"ConfirmBox"_s);
    return UI_SendMessage({.Msg = qint32(Request::confirmBox), .WParam = Param, .SParam = Caption})
               ? awaitMessage({goOn}).WParam
               : 0;
}

bool GoProgressWithBreak(const QString &Descr) {
    WriteDebugLine(u"GoProgressWithBreak"_s);
    return UI_SendMessage({.Msg = qint32(Request::goProgressWithBreak), .SParam = Descr}) &&
           awaitMessage({goOn, breakOff}).Msg == breakOff;
}

void SetControlAsString(const QString &Form, const QString &Name, const QString &Value) {
    setControl(Form, Name, textValue, writeText(Value));
}
void SetControlAsInt(const QString &Form, const QString &Name, int Value) {
    setControl(Form, Name, integerValue, writeInteger(Value));
}
void SetControlAsBool(const QString &Form, const QString &Name, bool Value) {
    setControl(Form, Name, flagValue, writeInteger(Value));
}
void SetControlAsFloat(const QString &Form, const QString &Name, double Value) {
    setControl(Form, Name, floatValue, writeFloat(Value));
}
void SetControlPos(const QString &Form, const QString &Name, ControlBounds bounds) {
    setControl(Form, Name, positionValue, [&](const TControlInfo &entry) { setBounds(entry, bounds); });
}
void SetControlProp(const QString &Form, const QString &Name, bool E, bool V, bool R) {
    setControl(Form, Name, stateValue, [&](const TControlInfo &entry) { setState(entry, E, V, R); });
}

void GetControlAsString(const QString &Form, const QString &Name, QString &Value) {
    WriteDebugLine(u"GetControlAsString"_s);
    Value = askControl<QString>(Form, Name, textValue, textOf);
}
int GetControlAsInt(const QString &Form, const QString &Name) {
    WriteDebugLine(u"GetControlAsInt"_s);
    return askControl<int>(Form, Name, integerValue, integerOf);
}
bool GetControlAsBool(const QString &Form, const QString &Name) {
    return askControl<bool>(Form, Name, flagValue, flagOf);
}
double GetControlAsFloat(const QString &Form, const QString &Name) {
    return askControl<double>(Form, Name, floatValue, floatOf);
}

void GetFieldAsString(const QString &TableName, const QString &Name, QString &Value) {
    Value = fieldValue<QString>(TableName, Name, textValue, textOf);
}
int GetFieldAsInteger(const QString &TableName, const QString &Name) {
    return fieldValue<int>(TableName, Name, integerValue, integerOf);
}
bool GetFieldAsBool(const QString &TableName, const QString &Name) {
    return fieldValue<bool>(TableName, Name, flagValue, flagOf);
}
double GetFieldAsFloat(const QString &TableName, const QString &Name) {
    return fieldValue<double>(TableName, Name, floatValue, floatOf);
}
TDateTime GetFieldAsDateTime(const QString &TableName, const QString &Name) {
    return fieldValue<double>(TableName, Name, dateValue, floatOf);
}

void SetFieldAsString(const QString &TableName, const QString &Name, const QString &Value) {
    setField(TableName, Name, textValue, writeText(Value));
}
void SetFieldAsInteger(const QString &TableName, const QString &Name, int Value) {
    setField(TableName, Name, integerValue, writeInteger(Value));
}
void SetFieldAsBool(const QString &TableName, const QString &Name, bool Value) {
    setField(TableName, Name, flagValue, writeInteger(Value));
}
void SetFieldAsFloat(const QString &TableName, const QString &Name, double Value) {
    setField(TableName, Name, floatValue, writeFloat(Value));
}
void SetFieldAsDateTime(const QString &TableName, const QString &Name, TDateTime Value) {
    setField(TableName, Name, dateValue, writeFloat(Value));
}

void GetDatasetFilter(const QString &TableName, QString &Value) {
    askRecord(u"UI_GetDatasetFilter"_s,
              {.Form = TableName, .Msg = qint32(Request::getDatasetFilter), .WParam = 2}, nothing,
              [&](const TControlInfo &entry) { Value = textOf(entry); });
}

void SetSkladnik(const QString &Name, double Wz, double Ww) {
    const auto hundredths = [](double amount) { return QString::number(std::llrint(amount * 100)); };
    askRecord(
        u"UI_SetSkladnik"_s, {.Msg = qint32(Request::setSkladnik)},
        [&](const TControlInfo &entry) {
            entry.set(TControlInfo::Caption, Name);
            entry.set(TControlInfo::Text, u"%1;%2;"_s.arg(hundredths(Wz), hundredths(Ww)));
        },
        nothing);
}

} // namespace RApi
