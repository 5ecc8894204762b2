#pragma once

// Fills the templates module with all that documents need: categories, common tags and one object for each
// document. A second call begins anew, as another firm may have other tables and components.
void createCatalogue();
