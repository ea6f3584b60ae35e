#pragma once

// Makes the effects library ready: to be called once, before start-up runs.
namespace Effects {

void Register();

}  // namespace Effects
