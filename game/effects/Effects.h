#pragma once

// Makes the room of effects ready: to be called once, before start-up runs.
namespace Effects {

void Register();

}  // namespace Effects
