import { aclararPendientes } from '../_comun/eventos/aclararPendientes';
import { paraElReloj } from '../_comun/paraElReloj';

/** Every half minute: asks what became of the events that the authority never answered. */
export default paraElReloj(aclararPendientes);
