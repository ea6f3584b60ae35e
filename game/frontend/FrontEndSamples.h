#pragma once

// How the front end's templates are shown with sample data.
struct FrontEndSamples {
    static void Add();
};
