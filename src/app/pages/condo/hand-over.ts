import type { Question } from '@app/core/dialogs';
import type { Condo } from '@app/models/condo';

/** Asked before somebody else runs the condo: whoever asks can't take it back. */
export const handOverQuestion = (name: string, { condo, resident }: Condo['words']): Question => ({
  title: 'Atenção',
  message: `Você realmente gostaria de definir ${name} como o síndico deste(a) ${condo.singular}?\nVocê perderá os privilégios e seu perfil será redefinido para ${resident.singular}.`,
  destructive: true,
});
