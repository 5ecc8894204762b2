#include "main/users/passwords.h"

#include "foundation/lib_codes.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Rows that are older than the flag are scrambled, and so is a new row, which gets it later.
bool isScrambled(const Variant &PasswordEncrypted) {
    return PasswordEncrypted.isNull() || PasswordEncrypted.toBool();
}

void checkPasswordRule(const QString &password, bool strong) {
    const auto has = [&](auto kind) { return std::ranges::any_of(password, kind); };
    const bool letter = has([](QChar c) { return c.isLetter(); }),
               other = has([](QChar c) { return !c.isLetter(); });
    const bool bothCases =
        has([](QChar c) { return c.isLower(); }) && has([](QChar c) { return c.isUpper(); });
    if (strong && (password.size() < 8 || !bothCases || !other))
        throw Exception(
            u"Hasło powinno składać się z co najmniej ośmiu znaków i zawierać małe i duże litery oraz cyfry lub znaki specjalne"_s);
    if (password.size() < 6 || !letter)
        throw Exception(
            u"Hasło powinno składać się z co najmniej sześciu znaków i zawierać jakiekolwiek litery"_s);
}

} // namespace

Passwords::Passwords() {
    TField &password = UserT[u"Haslo"];
    password.OnGetText = [this](TField &, QString &text, bool display) { UserTHasloGetText(text, display); };
    password.OnSetText = [this](TField &sender, const QString &text) { UserTHasloSetText(sender, text); };
    password.OnValidate = handler(this, &Passwords::UserTHasloValidate);
    password.OnChange = handler(this, &Passwords::noteChangeOfPassword);
    UserT[u"X_PassChange"].OnChange = handler(this, &Passwords::UserTX_PassChangeChange);
}

QString Passwords::plainPassword(const QString &stored, const Variant &PasswordEncrypted) {
    return isScrambled(PasswordEncrypted) ? DecodeString(stored) : stored;
}

QString Passwords::plainPasswordOfRow() const {
    return plainPassword(UserT[u"Haslo"].AsString(), UserT[u"PasswordEncrypted"].Value());
}

void Passwords::UserTHasloGetText(QString &Text, bool DisplayText) const {
    Text = plainPasswordOfRow();
    if (DisplayText && !Text.isEmpty())
        Text = u"********"_s;
}

void Passwords::UserTHasloSetText(TField &Sender, const QString &Text) {
    // The scrambling depends on the length: cut to the column, it would decode to a password that nobody
    // knows.
    if (Text.size() > Sender.Size)
        throw Exception(u"Hasło może mieć najwyżej %1 znaków"_s.arg(Sender.Size));
    checkPasswordLetters(Text);
    Sender.SetAsString(isScrambled(UserT[u"PasswordEncrypted"].Value()) ? CodeString(Text) : Text);
}

void Passwords::UserTHasloValidate() {
    checkPasswordLetters(UserT[u"Haslo"].AsString());
    const QString password = plainPasswordOfRow();
    if (password.isEmpty())
        return;
    checkPasswordRule(password, UserT[u"X_StrongPassword"].AsBoolean());
    if (UserT->Editing())
        UserT[u"X_FirstLogin"].SetAsBoolean(true);
}

void Passwords::UserTX_PassChangeChange() {
    if (UserT[u"X_PassChange"].AsBoolean())
        noteChangeOfPassword();
}

void Passwords::noteChangeOfPassword() {
    if (UserT->Editing())
        UserT[u"X_LastPassDate"].SetAsDateTime(now());
}
