import { transmitirContingencias } from '../_comun/hacienda/transmitirContingencia';
import { paraElReloj } from '../_comun/paraElReloj';

/** Every 15 seconds: sends on what a contingency left on its way to the authority. */
export default paraElReloj(transmitirContingencias);
