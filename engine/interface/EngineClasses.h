#pragma once

// Makes the engine's own component classes known by their names. Called once at the start; a second time does nothing.
void RegisterEngineClasses();
