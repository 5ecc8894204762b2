#pragma once

#include "hr/administration_components.h"

// Who signs tax forms, and who represents the employer on them: a user, or somebody named by the branch or by
// the firm.
class FormSignatories : public virtual AdministrationComponents {
public:
    // Mode asks for the given name (0), the surname (1) or the position (2); any other leaves Text alone.
    // A branch counts only on forms of a single employee, not on those for many (zbiorowy).
    void ImieNazwiskoPIT(int Mode, bool zbiorowy, QString &Text);
    void ImieNazwiskoPITOsobaReprezentujaca(int Mode, bool zbiorowy, QString &Text);
};
