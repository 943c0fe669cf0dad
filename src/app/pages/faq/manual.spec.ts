/*
 * Writes the whole manual for a made-up condo and checks its structure and wording, then tries the
 * search on two small questions. The first part guards the section sizes and the roles, and that
 * the condo's labels have reached the texts.
 */
import { describe, expect, it } from 'vitest';
import { Condo } from '@app/models/condo';
import { FaqQuestion } from '@app/models/faq';
import { writeManual } from './manual/manual';
import { findQuestions } from './manual-search';

/**
 * Adds an 's' unless told otherwise: 'casa' gives 'casas', but 'morador' needs its 'moradores'
 * spelt out.
 */
const label = (singular: string, plural = `${singular}s`) => ({ singular, plural });
const manualOf = (resident: object) =>
  Object.values(writeManual(new Condo({ _id: 'c', customLabels: { resident, residence: label('casa'), condo: label('vila') } })));
const textOf = ({ title, content }: FaqQuestion) => [title, ...content.map(({ text }) => text ?? '')].join('\n');
const everything = (resident: object) =>
  manualOf(resident)
    .flatMap(({ list }) => list.map(textOf))
    .join('\n');

describe('the manual', () => {
  it('begins each answer with a text, and says whom a question is for', () => {
    const sections = manualOf(label('morador', 'moradores'));
    const questions = sections.flatMap(({ list }) => list);
    // `Object.values` follows the order in which the manual's properties were made, so this checks
    // that order too. Adding a question changes a number here, and also the 20 below when it has
    // no role.
    expect(sections.map(({ title, list }) => `${title}: ${list.length}`).join(', ')).toBe(
      'Geral: 2, Residência: 14, Ocorrências: 10, Reservas: 6, Documentos: 3, Classificados: 3, Financeiro: 10, Portaria: 16',
    );
    expect(questions.every(({ content }) => content[0].isText())).toBe(true);
    expect(questions.filter(({ role }) => !role)).toHaveLength(20);
  });

  it("speaks in the condo's own words, and has one for residents where the condo has none", () => {
    const own = everything(label('morador', 'moradores'));
    expect(own).toContain('Como baixo os documentos do(a) vila?');
    expect(own).toContain('Ao lado de MORADORES, toque em');
    expect(own).not.toMatch(/condômin|unidade|undefined/i);
    // The empty plural is given too, or the default would make it 's'.
    const unnamed = everything(label('', ''));
    expect(unnamed).toContain('Qual é a diferença entre condômino e proprietário?');
    expect(unnamed).toContain('Como publico um aviso para os condôminos?');
    expect(unnamed).toContain('Ao lado de CONDÔMINO, toque em');
  });
});

describe('its search', () => {
  // The second one has 'reservar' only as an address. 'ata reservar' finds nothing, as addresses
  // aren't searched; 'sindico' is found through the role of the first.
  const questions = [
    new FaqQuestion('Como reservo o salão?', [{ type: 0, text: 'Toque em RESERVAR.\nPronto!' }], 'Síndico e Administradores'),
    new FaqQuestion('Como baixo a ata?', [
      { type: 0, text: 'Toque nela.' },
      { type: 2, url: 'reservar' },
    ]),
  ];

  it.each([
    ['SALAO', 1],
    [' como  ata ', 1],
    ['toque', 2],
    ['ata reservar', 0],
    ['reservár?', 1],
    ['sindico', 1],
    ['síndico adm', 1],
    ['?', 2],
    ['  ', 0],
    ['', 0],
  ])('finds for "%s" %i', (text, count) => expect(findQuestions(questions, text)).toHaveLength(count));
});
