#pragma once

class JobList;

// Adds the job that looks at the world's tables and texts as a whole: whatever one of them names must exist in the
// others, and what saves rely on must stay as it was.
void AddWorldChecks(JobList& jobs);
