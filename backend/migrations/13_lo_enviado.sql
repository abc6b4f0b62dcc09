-- After a try that nobody answered, a document may be changed and sent again. When the authority turns
-- out to hold that try, the row goes back to all it said then: amounts, client and articles too.
alter table privado.envios add column fila jsonb;
