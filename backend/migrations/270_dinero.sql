-- Every payment stands on the day and in the drawer that took it; a refused sale's money has one document.

-- The day ------------------------------------------------------------------------------------

-- Refused sales ------------------------------------------------------------------------------
