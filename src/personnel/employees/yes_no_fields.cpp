#include "personnel/employees/yes_no_fields.h"

#include "foundation/my_lib_text.h"
#include "platform/dataset/field.h"

using namespace Qt::StringLiterals;

void GetTextTakNie(TField &Sender, QString &Text, bool) { Text = MyLib::BoolToStr(Sender.AsBoolean()); }

void SetTextTakNie(TField &Sender, const QString &Text) { Sender.SetAsBoolean(Text == u"Tak"); }

void showAsYesNo(TField &field) {
    field.OnGetText = GetTextTakNie;
    field.OnSetText = SetTextTakNie;
}

void PokazywacGetText(TField &Sender, QString &Text, bool) { Text = Sender.AsBoolean() ? u"X"_s : QString(); }
