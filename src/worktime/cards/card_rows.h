#pragma once

#include "worktime/cards/stored_cards.h"

class RADOTable;

// The rows that are stored under a card's key.

// From the card buffers. A card row takes the total that they hold; a kind of actual time a new sum, as its
// total there includes the balance of earlier months.
TGlobalPozKPBuf positionOfCardRow(int row, CardMonth month);
TGlobalPozKPBuf positionOfActualTime(int kind, CardMonth month);

// Writes those that differ and deletes those that are empty. Positions of other numbers stay.
void storeCardPositions(const RADOTable &table, int card, const CardPositions &positions);

// Gives each day of the buffers that has a code an import number, unless it has one, and takes it from the
// others.
void markImportedDays(const RADOTable &table, int card);

// Of a card that was stored, the employee's requests and what the time clock sent are kept.
void deleteRowsOfCard(int employment, int card, bool wasNeverStored);
