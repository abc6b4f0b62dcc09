import { emitirCobros } from '../_comun/cobros/emitirCobros';
import { paraElReloj } from '../_comun/paraElReloj';

/** Every 15 seconds: issues the paid charges that no phone took care of. */
export default paraElReloj(emitirCobros);
