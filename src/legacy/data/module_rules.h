#pragma once

class TDataModule;

// What the tables of a data module do beyond the shared rules. For a module that has just been created.
void addEarlierRules(TDataModule &module);
