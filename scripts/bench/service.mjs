/*
 * Measures the service directly over HTTP, without the app. One search is repeated on its own for
 * its response time; then pages of notices and new contacts are sent by many senders at once for
 * the number answered in a second.
 */
import { figure, median, PASSWORD } from './kit.mjs';
import { CONDO, MANAGER } from './large-condo.mjs';

/**
 * Makes one condition of the query: the pattern may match the first or the last name, in any case.
 * The index keeps several words apart under `$and`, so all of them must match.
 */
const word = (index, pattern) =>
  ['firstName', 'lastName']
    .map(
      (field, place) =>
        `$and[${index}][$or][${place}][${field}][$regex]=${encodeURIComponent(pattern)}&$and[${index}][$or][${place}][${field}][$options]=i`,
    )
    .join('&');

const SENDERS = 16;
const SECONDS = 3;

/** How many such requests the service answers in a second when several people send them without a pause. */
async function perSecond(send) {
  // The senders share this count. Each waits for its own answer before it sends again, so at most
  // 16 requests are under way; 4,800 answers in the three seconds give 1,600.
  let count = 0;
  const end = performance.now() + SECONDS * 1000;
  await Promise.all(
    Array.from({ length: SENDERS }, async () => {
      while (performance.now() < end) {
        const answer = await send(count++);
        await answer.text();
        if (!answer.ok) throw new Error(`The service answered ${answer.status}.`);
      }
    }),
  );
  return count / SECONDS;
}

export async function measure({ url, took }) {
  figure('Service start with 20,000 people', took, 'ms');

  const query = `${word(0, 'j[oòóôõö][aàáâãäå]n[aàáâãäå]')}&${word(1, 'pr[aàáâãäå]d[oòóôõö]')}&$limit=50&$page=0&$sort=firstName lastName&$populate[0][path]=picture`;
  const headers = { Authorization: `Basic ${btoa(`${MANAGER}:${PASSWORD}`)}`, 'x-white-label': '5f8d0d55b54764421b7156c1' };
  const times = [];
  for (let run = 0; run < 40; run++) {
    const started = performance.now();
    const answer = await fetch(`${url}/api/v1/condos/${CONDO}/users?${query}`, { headers });
    const found = await answer.json();
    times.push(performance.now() - started);
    // About 380 people fit both words, so a full page is certain. An error answer has no such
    // length and ends the run here too, instead of passing for a fast search.
    if (found.length !== 50 || !Number(answer.headers.get('count'))) {
      throw new Error(`The search answered ${answer.status} with ${found.length} people.`);
    }
  }
  // The first five runs warm the service up and are left out.
  figure('Page of 50 by two words among 20,000 people', median(times.slice(5)), 'ms');

  const notices = `type=ADVICE&$limit=10&$page=0&$sort=-createdAt&$populate[0][path]=createdBy&$populate[0][select]=firstName lastName picture&$populate[1][path]=pictures`;
  figure(
    'Pages of 10 notices',
    await perSecond(() => fetch(`${url}/api/v1/condos/${CONDO}/occurrences?${notices}`, { headers })),
    'a second',
  );
  const register = (index) =>
    fetch(`${url}/api/v1/condos/${CONDO}/contacts`, {
      method: 'POST',
      headers: { ...headers, 'content-type': 'application/json' },
      body: JSON.stringify({ firstName: `Visita ${index}`, type: 'VISITOR', phones: ['11987654321'] }),
    });
  // This adds records, so it comes after the readings.
  figure('Contacts registered', await perSecond(register), 'a second');
}
