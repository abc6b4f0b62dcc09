-- What one account may ask of the server that it shares with others.

-- Requests -----------------------------------------------------------------------------------

-- Work that the clock does -------------------------------------------------------------------
