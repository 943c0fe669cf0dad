/*
 * Cleans a text, links its addresses and compares the `href` values, checking on the way that the
 * visible text stays the same.
 */
import { cleanHtml } from './clean-html';
import { linkAddresses } from './link-addresses';

const links = (text: string) => {
  const fragment = cleanHtml(text);
  const before = fragment.textContent;
  linkAddresses(fragment);
  expect(fragment.textContent).toBe(before);
  return [...fragment.querySelectorAll('a')].map((link) => link.getAttribute('href'));
};

it.each([
  ['Mapa: www.aurora.test/mapa?a=1&b=2. E (https://b.test/c)!', ['https://www.aurora.test/mapa?a=1&b=2', 'https://b.test/c']],
  ['<b>http://a.test</b> <a href="https://b.test">www.c.test</a>', ['http://a.test', 'https://b.test']],
  ['awww. javascript:alert(1) ana@www.test', []],
])('finds the web addresses in "%s" and nothing else', (text, found) => expect(links(text)).toEqual(found));
