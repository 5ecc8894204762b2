#pragma once

#include "hr/administration_components.h"

// The employers that share a company's database.
class Employers : public virtual AdministrationComponents {
public:
    Employers();

    bool PracodawcaAPT(int IPrac); // is a temporary-work agency; false when there is no such employer
    // After another employer was chosen: the open tables show his rows.
    void PracodawcaChanged();

private:
    void makeMainEmployer(int employer);
};
