import { consultarCobros } from '../_comun/cobros/consultarCobros';
import { paraElReloj } from '../_comun/paraElReloj';

/** Every 30 seconds: asks the gateway for charges whose notice may have been lost. */
export default paraElReloj(consultarCobros);
