#pragma once

class TDataModule;

// The steps that bring tables of older databases up to date at their first opening by this edition. They run
// before what the components themselves do then.
void addEarlierUpkeep(const TDataModule &module);
