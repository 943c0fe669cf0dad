import type { Question } from '@app/core/dialogs';
import type { Condo } from '@app/models/condo';
import type { User } from '@app/models/user';

/** Asked before administrators give up their own post. */
export const resignQuestion = (nextRole: string): Question => ({
  title: 'Atenção',
  message: `Você gostaria realmente de deixar de ser um administrador? \nVocê perderá seus privilégios e terá o perfil redefinido para ${nextRole}.`,
  destructive: true,
});

/** Asked before somebody else runs the condo: whoever runs it until now can't take it back. */
export const handOverQuestion = (name: string, { condo, resident }: Condo['words'], asked: User): Question => ({
  title: 'Atenção',
  message: [
    `Você realmente gostaria de definir ${name} como o síndico deste(a) ${condo.singular}?`,
    ...(asked.isOwner() ? [`Você perderá os privilégios e seu perfil será redefinido para ${resident.singular}.`] : []),
  ].join('\n'),
  destructive: true,
});
