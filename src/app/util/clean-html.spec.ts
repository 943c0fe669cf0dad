/*
 * Checks that unknown tags such as `<carro azul>` stay as typed, while entities are read and
 * scripts vanish.
 */
import { expect, it } from 'vitest';
import { cleanHtml } from './clean-html';

it.each([
  ['preço <média, 2 < 3 e <carro azul>', 'preço <média, 2 < 3 e <carro azul>'],
  ['1 &lt; 2 &amp; 3', '1 < 2 & 3'],
  ['<p>Leia <b>isto</b></p><script>alert(1)</script>', 'Leia isto'],
])('shows "%s" as "%s"', (text, shown) => expect(cleanHtml(text).textContent).toBe(shown));
