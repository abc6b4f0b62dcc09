import { mandarBuzon } from '../_comun/buzon/mandarBuzon';
import { paraElReloj } from '../_comun/paraElReloj';

/** Sends what waits in the outbox. */
export default paraElReloj(mandarBuzon);
