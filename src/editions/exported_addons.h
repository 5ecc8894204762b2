#pragma once

#include "interface/r_api_addons.h"

// The add-on's functions as hosts call them, as far as they differ from RApi's: see exported_records.h.
namespace Exported {

using namespace RApi;
using Words = const QString &;

struct ControlKind {
    char16_t name[16] = {};

    template <size_t size>
    consteval ControlKind(const char16_t (&text)[size]) {
        std::ranges::copy(text, name);
    }
};

// --- Controls

template <ControlKind kind>
void addWithCaption(Words FormName, Words ParentName, Words ControlName, Words Caption, int L, int T, int W,
                    int H) {
    AddControl(kind.name, FormName, ParentName, ControlName, Caption, {L, T, W, H});
}
inline constexpr auto AddButton = addWithCaption<u"button">;
inline constexpr auto AddLabel = addWithCaption<u"label">;
inline constexpr auto AddGroupBox = addWithCaption<u"groupbox">;
inline constexpr auto AddCheckBox = addWithCaption<u"checkbox">;
inline constexpr auto AddFileNameEdit = addWithCaption<u"filenameedit">; // whose caption is its filter

template <ControlKind kind>
void addPlain(Words FormName, Words ParentName, Words ControlName, int L, int T, int W, int H) {
    AddControl(kind.name, FormName, ParentName, ControlName, {}, {L, T, W, H});
}
inline constexpr auto AddEdit = addPlain<u"edit">;
inline constexpr auto AddDateEdit = addPlain<u"dateedit">;
inline constexpr auto AddPageControl = addPlain<u"pagecontrol">;
inline constexpr auto AddBevel = addPlain<u"bevel">;

inline void AddTabSheet(Words FormName, Words PageControl, Words ControlName, Words Caption) {
    AddControl(u"tabsheet", FormName, PageControl, ControlName, Caption, {});
}
inline void AddMenu(Words FormName, Words ParentItem, Words ControlName, Words Caption, int Position) {
    AddControl(u"menu", FormName, ParentItem, ControlName, Caption, {0, Position, 0, 0});
}
inline void AddSpinEdit(Words FormName, Words ParentName, Words ControlName, int L, int T, int W, int H,
                        int MinValue, int MaxValue, double Increment) {
    RApi::AddSpinEdit(FormName, ParentName, ControlName, {L, T, W, H}, MinValue, MaxValue, Increment);
}
inline void AddComboBox(Words FormName, Words ParentName, Words ControlName, Words Data, int L, int T, int W,
                        int H) {
    AddListControl(u"combobox", FormName, ParentName, ControlName, Data, {L, T, W, H}, 0);
}
inline void AddRadioGroup(Words FormName, Words ParentName, Words ControlName, Words Data, int L, int T,
                          int W, int H, int Cols) {
    AddListControl(u"radiogroup", FormName, ParentName, ControlName, Data, {L, T, W, H}, Cols);
}

// --- Controls that show a field

template <ControlKind kind>
void addFieldWithCaption(Words FormName, Words ParentName, Words ControlName, Words FieldName, Words Caption,
                         int L, int T, int W, int H) {
    AddDBControl(kind.name, FormName, ParentName, ControlName, FieldName, Caption, {L, T, W, H});
}
inline constexpr auto AddDBLabel = addFieldWithCaption<u"dblabel">;
inline constexpr auto AddDBCheckBox = addFieldWithCaption<u"dbcheckbox">;

template <ControlKind kind>
void addField(Words FormName, Words ParentName, Words ControlName, Words FieldName, int L, int T, int W,
              int H) {
    AddDBControl(kind.name, FormName, ParentName, ControlName, FieldName, {}, {L, T, W, H});
}
inline constexpr auto AddDBEdit = addField<u"dbedit">;
inline constexpr auto AddDBDateEdit = addField<u"dbdateedit">;
inline constexpr auto AddDBLookupCombo = addField<u"dblookupcombo">;

inline void AddDBDetail(Words FormName, Words ParentName, Words ControlName, Words DetailTable, int L, int T,
                        int W, int H) {
    AddDBControl(u"dbdetail", FormName, ParentName, ControlName, {}, DetailTable, {L, T, W, H});
}

inline void SetControlPosAndSize(Words FormName, Words ControlName, int L, int T, int W, int H) {
    RApi::SetControlPosAndSize(FormName, ControlName, {L, T, W, H});
}
inline void SetControlPos(Words Form, Words Name, int L, int T, int W, int H) {
    RApi::SetControlPos(Form, Name, {L, T, W, H});
}

// --- Users' fields

inline void AddUserField(Words TableName, Words FieldName, Words DisplayLabel, quint8 FieldType, int Size,
                         bool Visible, bool ReadOnly) {
    RApi::AddUserField(TableName, FieldName, DisplayLabel, FieldType, Size, Visible, ReadOnly, {});
}
inline void AddUserLookupField(Words TableName, Words FieldName, Words DisplayLabel, quint8 FieldType,
                               int Size, bool Visible, bool ReadOnly, Words LookupTable, Words KeyField,
                               Words LookupKeyField, Words LookupResultField) {
    const QString lookup = QStringList{LookupTable, KeyField, LookupKeyField, LookupResultField}.join(u';');
    RApi::AddUserField(TableName, FieldName, DisplayLabel, FieldType, Size, Visible, ReadOnly, lookup);
}

// --- Requests

template <Request request>
void askAbout(Words Form) {
    Ask(request, Form, {}, 0, 0, {});
}
inline constexpr auto RefreshControls = askAbout<Request::refreshControls>;
inline constexpr auto SetFieldBegin = askAbout<Request::setFieldBegin>;
inline constexpr auto SetFieldEnd = askAbout<Request::setFieldEnd>;
inline constexpr auto RefreshFormTable = askAbout<Request::refreshFormTable>;

inline void CloseForm(Words Name) { Ask(Request::closeForm, {}, Name, 0, 0, {}); }
inline void PrintHtm(int Ide, Words URL, Words Caption) { Ask(Request::printHtm, {}, Caption, Ide, 0, URL); }

template <Request request>
void beginProgress(int StartRec, int RecCount, Words Caption, Words Descr) {
    Ask(request, {}, Caption, StartRec, RecCount, Descr);
}
inline constexpr auto BeginProgress = beginProgress<Request::beginProgress>;
inline constexpr auto BeginProgressWithBreak = beginProgress<Request::beginProgressWithBreak>;
inline void GoProgress(Words Descr) { Ask(Request::goProgress, {}, {}, 0, 0, Descr); }
inline void EndProgress() { Ask(Request::endProgress, {}, {}, 0, 0, {}); }

} // namespace Exported
