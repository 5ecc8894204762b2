#pragma once

#include "main/main_components.h"

// The password of a user: column Haslo, scrambled (CodeString) while PasswordEncrypted is set, since sibling
// programs read it so. The field's value is the stored form, its Text the plain one, its DisplayText
// asterisks.
class Passwords : public virtual MainComponents {
public:
    Passwords();

    static QString plainPassword(const QString &stored, const Variant &PasswordEncrypted);

private:
    QString plainPasswordOfRow() const;
    void noteChangeOfPassword();

    void UserTHasloGetText(QString &Text, bool DisplayText) const;
    void UserTHasloSetText(TField &Sender, const QString &Text);
    void UserTHasloValidate();
    void UserTX_PassChangeChange();
};
