#pragma once

enum ConsentAnswer { consentUnanswered, consentGiven, consentRefused }; // Zgoda in ZGODYRODOPRAC
enum DataProcessingKind { dataPassedOn, dataCollected };                // Status in RODO_DOKUMENTY
