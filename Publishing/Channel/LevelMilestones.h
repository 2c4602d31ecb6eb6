#pragma once

// For a game that has just won its level: tells the analytics of the 3rd, 6th, 9th and 12th, as "event_1" to "event_4".
void ReportLevelMilestone();
