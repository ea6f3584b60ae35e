#pragma once

#include <vector>

// Averages a grid over a window that reaches so many cells to each side, first along rows, then along columns.
void Blur(std::vector<float>& grid, int width, int height, int reach);
