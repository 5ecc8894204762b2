#pragma once

enum ConsentAnswer { consentUnanswered, consentGiven, consentRefused }; // Zgoda in ZGODYRODOPRAC
