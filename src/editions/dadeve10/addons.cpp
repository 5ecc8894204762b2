#include "editions/dadeve10/shell.h"
#include "interface/r_api_addons.h"
#include "platform/system/code_page_1250.h"

using RApi::ControlBounds;
using RApi::Request;

namespace {

using Text = const dadeve_char *;

constexpr Text none = u"";

template <size_t size>
QString textIn(const char (&letters)[size]) {
    return fromCodePage1250({letters, qsizetype(::strnlen(letters, size - 1))});
}

template <size_t size>
void copyText(char (&letters)[size], const QString &text) {
    const QByteArray stored = toCodePage1250(text).left(size - 1);
    std::ranges::copy(stored, letters);
}

void ask(Request request, Text form, Text name = none, int32_t wParam = 0, int32_t lParam = 0,
         Text text = none) {
    shell(RApi::Ask, request, form, name, wParam, lParam, text);
}

void addControl(Text kind, Text form, Text parent, Text name, Text caption, ControlBounds bounds) {
    shell(RApi::AddControl, kind, form, parent, name, caption, bounds, 0, 0.0);
}

} // namespace

// --- The channel

void AddonIsWorking(void) { shell(RApi::AddonIsWorking); }
dadeve_flag InitMessageQueue(void) { return shell(RApi::InitMessageQueue); }
int32_t MessageCount(void) { return shell(RApi::MessageCount); }
void DestroyMessageQueue(void) { shell(RApi::DestroyMessageQueue); }

dadeve_flag GetMessage(dadeve_control_message *Message) {
    TControlMsg taken;
    if (!Message || !shell(RApi::GetMessage, &taken))
        return false;
    *Message = {};
    copyText(Message->Form, taken.Form);
    copyText(Message->Name, taken.Name);
    copyText(Message->SParam, taken.SParam);
    Message->Msg = taken.Msg;
    Message->WParam = taken.WParam;
    Message->LParam = taken.LParam;
    return true;
}

void SendMessage(const dadeve_control_message *Message) {
    if (Message)
        shell(RApi::SendMessage, TControlMsg{textIn(Message->Form), textIn(Message->Name), Message->Msg,
                                             Message->WParam, Message->LParam, textIn(Message->SParam)});
}

// --- Controls

void AddButton(Text FormName, Text ParentName, Text ControlName, Text Caption, int32_t L, int32_t T,
               int32_t W, int32_t H) {
    addControl(u"button", FormName, ParentName, ControlName, Caption, {L, T, W, H});
}
void AddLabel(Text FormName, Text ParentName, Text ControlName, Text Caption, int32_t L, int32_t T, int32_t W,
              int32_t H) {
    addControl(u"label", FormName, ParentName, ControlName, Caption, {L, T, W, H});
}
void AddGroupBox(Text FormName, Text ParentName, Text ControlName, Text Caption, int32_t L, int32_t T,
                 int32_t W, int32_t H) {
    addControl(u"groupbox", FormName, ParentName, ControlName, Caption, {L, T, W, H});
}
void AddCheckBox(Text FormName, Text ParentName, Text ControlName, Text Caption, int32_t L, int32_t T,
                 int32_t W, int32_t H) {
    addControl(u"checkbox", FormName, ParentName, ControlName, Caption, {L, T, W, H});
}
void AddFileNameEdit(Text FormName, Text ParentName, Text ControlName, Text Filter, int32_t L, int32_t T,
                     int32_t W, int32_t H) {
    addControl(u"filenameedit", FormName, ParentName, ControlName, Filter, {L, T, W, H});
}
void AddEdit(Text FormName, Text ParentName, Text ControlName, int32_t L, int32_t T, int32_t W, int32_t H) {
    addControl(u"edit", FormName, ParentName, ControlName, none, {L, T, W, H});
}
void AddDateEdit(Text FormName, Text ParentName, Text ControlName, int32_t L, int32_t T, int32_t W,
                 int32_t H) {
    addControl(u"dateedit", FormName, ParentName, ControlName, none, {L, T, W, H});
}
void AddPageControl(Text FormName, Text ParentName, Text ControlName, int32_t L, int32_t T, int32_t W,
                    int32_t H) {
    addControl(u"pagecontrol", FormName, ParentName, ControlName, none, {L, T, W, H});
}
void AddBevel(Text FormName, Text ParentName, Text ControlName, int32_t L, int32_t T, int32_t W, int32_t H) {
    addControl(u"bevel", FormName, ParentName, ControlName, none, {L, T, W, H});
}
void AddTabSheet(Text FormName, Text PageControl, Text ControlName, Text Caption) {
    addControl(u"tabsheet", FormName, PageControl, ControlName, Caption, {});
}
void AddMenu(Text FormName, Text ParentItem, Text ControlName, Text Caption, int32_t Position) {
    addControl(u"menu", FormName, ParentItem, ControlName, Caption, {0, Position, 0, 0});
}
void AddSpinEdit(Text FormName, Text ParentName, Text ControlName, int32_t L, int32_t T, int32_t W, int32_t H,
                 int32_t MinValue, int32_t MaxValue, double Increment) {
    shell(RApi::AddSpinEdit, FormName, ParentName, ControlName, ControlBounds{L, T, W, H}, MinValue, MaxValue,
          Increment);
}
void AddComboBox(Text FormName, Text ParentName, Text ControlName, Text Data, int32_t L, int32_t T, int32_t W,
                 int32_t H) {
    shell(RApi::AddListControl, u"combobox", FormName, ParentName, ControlName, Data,
          ControlBounds{L, T, W, H}, 0);
}
void AddRadioGroup(Text FormName, Text ParentName, Text ControlName, Text Data, int32_t L, int32_t T,
                   int32_t W, int32_t H, int32_t Cols) {
    shell(RApi::AddListControl, u"radiogroup", FormName, ParentName, ControlName, Data,
          ControlBounds{L, T, W, H}, Cols);
}

// --- Controls that show a field

void AddDBLabel(Text FormName, Text ParentName, Text ControlName, Text FieldName, Text Caption, int32_t L,
                int32_t T, int32_t W, int32_t H) {
    shell(RApi::AddDBControl, u"dblabel", FormName, ParentName, ControlName, FieldName, Caption,
          ControlBounds{L, T, W, H});
}
void AddDBCheckBox(Text FormName, Text ParentName, Text ControlName, Text FieldName, Text Caption, int32_t L,
                   int32_t T, int32_t W, int32_t H) {
    shell(RApi::AddDBControl, u"dbcheckbox", FormName, ParentName, ControlName, FieldName, Caption,
          ControlBounds{L, T, W, H});
}
void AddDBEdit(Text FormName, Text ParentName, Text ControlName, Text FieldName, int32_t L, int32_t T,
               int32_t W, int32_t H) {
    shell(RApi::AddDBControl, u"dbedit", FormName, ParentName, ControlName, FieldName, none,
          ControlBounds{L, T, W, H});
}
void AddDBDateEdit(Text FormName, Text ParentName, Text ControlName, Text FieldName, int32_t L, int32_t T,
                   int32_t W, int32_t H) {
    shell(RApi::AddDBControl, u"dbdateedit", FormName, ParentName, ControlName, FieldName, none,
          ControlBounds{L, T, W, H});
}
void AddDBLookupCombo(Text FormName, Text ParentName, Text ControlName, Text FieldName, int32_t L, int32_t T,
                      int32_t W, int32_t H) {
    shell(RApi::AddDBControl, u"dblookupcombo", FormName, ParentName, ControlName, FieldName, none,
          ControlBounds{L, T, W, H});
}
void AddDBDetail(Text FormName, Text ParentName, Text ControlName, Text DetailTable, int32_t L, int32_t T,
                 int32_t W, int32_t H) {
    shell(RApi::AddDBControl, u"dbdetail", FormName, ParentName, ControlName, none, DetailTable,
          ControlBounds{L, T, W, H});
}

void SetControlPosAndSize(Text FormName, Text ControlName, int32_t L, int32_t T, int32_t W, int32_t H) {
    shell(RApi::SetControlPosAndSize, FormName, ControlName, ControlBounds{L, T, W, H});
}
void SetControlEnableOrVisible(Text FormName, Text ControlName, dadeve_flag E, dadeve_flag V, dadeve_flag R) {
    shell(RApi::SetControlEnableOrVisible, FormName, ControlName, E, V, R);
}

// --- Users' fields and tables

void AddUserField(Text TableName, Text FieldName, Text DisplayLabel, int32_t FieldType, int32_t Size,
                  dadeve_flag Visible, dadeve_flag ReadOnly) {
    shell(RApi::AddUserField, TableName, FieldName, DisplayLabel, FieldType, Size, Visible, ReadOnly, none);
}
void AddUserLookupField(Text TableName, Text FieldName, Text DisplayLabel, int32_t FieldType, int32_t Size,
                        dadeve_flag Visible, dadeve_flag ReadOnly, Text LookupTable, Text KeyField,
                        Text LookupKeyField, Text LookupResultField) {
    std::u16string lookup;
    for (const Text part : {LookupTable, KeyField, LookupKeyField, LookupResultField})
        lookup += (lookup.empty() ? u"" : u";") + std::u16string(part ? part : none);
    shell(RApi::AddUserField, TableName, FieldName, DisplayLabel, FieldType, Size, Visible, ReadOnly,
          lookup.c_str());
}
void CreateUserTable(Text Name, Text TableName, Text MasterTable, int32_t Kind, dadeve_flag Bin,
                     dadeve_flag LPR, dadeve_flag Visible, dadeve_flag Auto) {
    shell(RApi::CreateUserTable, Name, TableName, MasterTable, Kind, Bin, LPR, Visible, Auto);
}

// --- Requests

void ShowForm(Text Name, Text Caption, int32_t Left, int32_t Top, int32_t Width, int32_t Height) {
    shell(RApi::ShowForm, Name, Caption, Left, Top, Width, Height);
}
void CloseForm(Text Name) { ask(Request::closeForm, none, Name); }
void RefreshControls(Text Form) { ask(Request::refreshControls, Form); }
void PrintHtm(int32_t Ide, Text URL, Text Caption) { ask(Request::printHtm, none, Caption, Ide, 0, URL); }
void SetFieldBegin(Text TableName) { ask(Request::setFieldBegin, TableName); }
void SetFieldEnd(Text TableName) { ask(Request::setFieldEnd, TableName); }
void RefreshFormTable(Text TableName) { ask(Request::refreshFormTable, TableName); }

void BeginProgress(int32_t StartRec, int32_t RecCount, Text Caption, Text Descr) {
    ask(Request::beginProgress, none, Caption, StartRec, RecCount, Descr);
}
void GoProgress(Text Descr) { ask(Request::goProgress, none, none, 0, 0, Descr); }
void EndProgress(void) { ask(Request::endProgress, none); }
void BeginProgressWithBreak(int32_t StartRec, int32_t RecCount, Text Caption, Text Descr) {
    ask(Request::beginProgressWithBreak, none, Caption, StartRec, RecCount, Descr);
}
dadeve_flag GoProgressWithBreak(Text Descr) { return shell(RApi::GoProgressWithBreak, Descr); }
void MessageBox(int32_t Ide, Text Caption) { shell(RApi::MessageBox, Ide, Caption); }
int32_t ConfirmBox(Text Caption, int32_t Param) { return shell(RApi::ConfirmBox, Caption, Param); }

void SetControlAsString(Text Form, Text Name, Text Value) {
    shell(RApi::SetControlAsString, Form, Name, Value);
}
void SetControlAsInt(Text Form, Text Name, int32_t Value) { shell(RApi::SetControlAsInt, Form, Name, Value); }
void SetControlAsBool(Text Form, Text Name, dadeve_flag Value) {
    shell(RApi::SetControlAsBool, Form, Name, Value);
}
void SetControlAsFloat(Text Form, Text Name, double Value) {
    shell(RApi::SetControlAsFloat, Form, Name, Value);
}
void SetControlPos(Text Form, Text Name, int32_t L, int32_t T, int32_t W, int32_t H) {
    shell(RApi::SetControlPos, Form, Name, ControlBounds{L, T, W, H});
}
void SetControlProp(Text Form, Text Name, dadeve_flag E, dadeve_flag V, dadeve_flag R) {
    shell(RApi::SetControlProp, Form, Name, E, V, R);
}
void GetControlAsString(Text Form, Text Name, dadeve_char *Value) {
    shell(RApi::GetControlAsString, Form, Name, Value);
}
int32_t GetControlAsInt(Text Form, Text Name) { return shell(RApi::GetControlAsInt, Form, Name); }
dadeve_flag GetControlAsBool(Text Form, Text Name) { return shell(RApi::GetControlAsBool, Form, Name); }
double GetControlAsFloat(Text Form, Text Name) { return shell(RApi::GetControlAsFloat, Form, Name); }

void GetFieldAsString(Text TableName, Text Name, dadeve_char *Value) {
    shell(RApi::GetFieldAsString, TableName, Name, Value);
}
int32_t GetFieldAsInteger(Text TableName, Text Name) {
    return shell(RApi::GetFieldAsInteger, TableName, Name);
}
dadeve_flag GetFieldAsBool(Text TableName, Text Name) { return shell(RApi::GetFieldAsBool, TableName, Name); }
double GetFieldAsFloat(Text TableName, Text Name) { return shell(RApi::GetFieldAsFloat, TableName, Name); }
dadeve_date GetFieldAsDateTime(Text TableName, Text Name) {
    return shell(RApi::GetFieldAsDateTime, TableName, Name);
}
void SetFieldAsString(Text TableName, Text Name, Text Value) {
    shell(RApi::SetFieldAsString, TableName, Name, Value);
}
void SetFieldAsInteger(Text TableName, Text Name, int32_t Value) {
    shell(RApi::SetFieldAsInteger, TableName, Name, Value);
}
void SetFieldAsBool(Text TableName, Text Name, dadeve_flag Value) {
    shell(RApi::SetFieldAsBool, TableName, Name, Value);
}
void SetFieldAsFloat(Text TableName, Text Name, double Value) {
    shell(RApi::SetFieldAsFloat, TableName, Name, Value);
}
void SetFieldAsDateTime(Text TableName, Text Name, dadeve_date Value) {
    shell(RApi::SetFieldAsDateTime, TableName, Name, Value);
}
void GetDatasetFilter(Text TableName, dadeve_char *Value) { shell(RApi::GetDatasetFilter, TableName, Value); }
void SetSkladnik(Text Name, double Wz, double Ww) { shell(RApi::SetSkladnik, Name, Wz, Ww); }
