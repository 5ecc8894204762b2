#include "personnel/employees/employee_password.h"

#include "foundation/lib_codes.h"
#include "foundation/my_lib_text.h"
#include "platform/dataset/field.h"
#include "platform/system/exception.h"

using namespace Qt::StringLiterals;

namespace {

void PracownikTPasswordGetText(TField &Sender, QString &Text, bool DisplayText) {
    Text = DecodeString(Sender.AsString());
    if (DisplayText && !Text.isEmpty())
        Text = u"********"_s;
}

void PracownikTPasswordSetText(TField &Sender, const QString &Text) {
    const QString password = RemoveNonAlphaNumeric(Text);
    checkPasswordLetters(password);
    if (password.size() > Sender.Size) // cut to the column, it would decode to one that nobody knows
        throw Exception(u"Hasło może mieć najwyżej %1 znaków"_s.arg(Sender.Size));
    Sender.SetAsString(CodeString(password));
}

} // namespace

void showAsPassword(TField &field) {
    field.OnGetText = PracownikTPasswordGetText;
    field.OnSetText = PracownikTPasswordSetText;
}
