/*
 * Sets dayjs to Brazilian Portuguese, with relative times, before exporting it.
 */
import dayjs from 'dayjs';
import 'dayjs/locale/pt-br';
import relativeTime from 'dayjs/plugin/relativeTime';

dayjs.locale('pt-br');
dayjs.extend(relativeTime);
export default dayjs;
