/*
 * Checks the query language on three small records, from the text of an address to the ids found.
 * Tables of cases give queries that must find certain ids in a certain order, find nothing, or
 * fail with status 400. Further tests limit the work that nesting, sorting and computed values may
 * cause, and the last one filters by an object instead of an address.
 */
import { describe, expect, it } from 'vitest';
import { code, computed, date, flag, list, number, object, ref, refs, text, texts } from './fields';
import { filter, parseQuery, search } from './query';
import { Table } from './store';

const people = new Table('test-people', {
  name: text(),
  status: code(['OPENED', 'CLOSED']),
  age: number(),
  paid: flag(),
  startDate: date(),
  residence: ref('residences'),
  requesters: refs('users'),
  viewers: object({ residences: refs('residences') }),
  ids: list(object({ type: text(), number: text({ mask: 'document', search: true }) })),
  phone: text({ mask: 'phone' }),
  licences: list(object({ number: text({ mask: 'document' }) })),
  nicknames: texts(),
  secret: text({ hidden: true }),
});
// The gaps are part of the cases: only `a` has `paid`, so `paid=false` finding `b` and `c` shows
// that a missing flag counts as false. The ages 9, 10 and 100 would sort differently as text.
[
  {
    _id: 'a',
    name: 'Antônio Brito',
    status: 'OPENED',
    age: 9,
    paid: true,
    startDate: '2024-05-01T03:00:00.000Z',
    residence: 'u1',
    phone: '11987654321',
    secret: 'x',
    licences: [{ number: '777' }],
    ids: [{ type: 'CPF', number: '529' }],
  },
  {
    _id: 'b',
    name: 'beatriz',
    status: 'CLOSED',
    age: 10,
    startDate: '2024-06-01T03:00:00.000Z',
    requesters: ['eva'],
    viewers: { residences: ['u1', 'u2'] },
    nicknames: ['Bia (B)'],
  },
  { _id: 'c', name: 'Ângela', age: 100 },
].forEach((record) => people.load(record._id, record as never));

/**
 * Joining the ids shows choice and order at once: "cab" means all three, with `c` first.
 */
const ids = (query: string): string => {
  const parsed = parseQuery(`/x?${encodeURI(query)}`);
  return search(people, people.all(), parsed, () => true)
    .page.map(({ _id }) => _id)
    .join('');
};

describe('the query language', () => {
  // Pages count from 0: by falling age the order is c, b, a, so page 1 with a limit of 1 holds
  // `b`. Indexes in brackets may have gaps, as 3 and 25 do under `$in`.
  it.each([
    ['', 'abc'],
    ['age[$gte]=10', 'bc'],
    ['age[$lt]=10', 'a'],
    ['paid=false', 'bc'],
    ['startDate[$gte]=2024-05-15T00:00:00.000Z&startDate[$lte]=2024-12-31', 'b'],
    ['residence[$ne]=null', 'a'],
    ['requesters.0[$exists]=true', 'b'],
    ['requesters.0[$exists]=false', 'ac'],
    ['requesters[$ne]=eva', 'ac'],
    ['viewers.residences=u2', 'b'],
    ['status[$in][3]=CLOSED&status[$in][25]=OPENED', 'ab'],
    ['$or[30][status]=CLOSED&$or[7][name]=Ângela', 'bc'],
    ['$and[1][$or][2][age]=9&$and[1][$or][3][age]=10&$or[0][paid]=true', 'a'],
    ['ids[$elemMatch][number][$regex]=52&ids[$elemMatch][type]=CPF', 'a'],
    ['name[$regex]=ant[oóõ]nio&name[$options]=i', 'a'],
    ['name[$regex]=[aá]ntônio&name[$options]=i', 'a'],
    ['name[$regex]=B', 'a'],
    ['nicknames[$regex]=\\(b\\)&nicknames[$options]=i', 'b'],
    ['nicknames[$regex]=bía (b&nicknames[$options]=i', 'b'],
    ['nicknames[$regex]=(a+)+$', ''],
    ['$sort=name', 'cab'],
    ['$sort=-status -age', 'abc'],
    ['$sort=-age&$limit=1&$page=1', 'b'],
    ['$limit=0', ''],
    ['unknown=1', ''],
  ])('%s finds "%s"', (query, expected) => expect(ids(query)).toBe(expected));

  // Masked numbers can't be searched unless the field says `search: true`, which is why `ids` is
  // found by its number above and `licences` is not.
  it.each([
    'secret=x',
    'secret[$regex]=x',
    'phone=11987654321',
    'phone[$regex]=1',
    'licences.number=777',
    'licences[$elemMatch][number][$regex]=7',
  ])('%s gives nothing away', (query) => {
    // The values asked for really stand in record `a`, so an empty result can't come from a mere
    // mismatch.
    expect(ids(query)).toBe('');
    expect(ids('$sort=-secret -phone')).toBe('abc');
  });

  // The refusal may come from parsing or from the search; `ids` runs both, and either must throw
  // an error with status 400.
  it.each([
    'age=old',
    'startDate[$gte]=soon',
    'startDate[$gte][a]=1',
    'unknown[$in][0][a]=1',
    `$or[0]${'&$or[1][name]=1'.repeat(201)}`,
    'name[$where]=1',
    '$nor[0][age]=1',
    '$limit=-1',
    '$and[0]=1',
  ])('%s is refused', (query) => expect(() => ids(query)).toThrow(expect.objectContaining({ status: 400 })));

  it('refuses a query nested without end', () => expect(() => parseQuery(`/x?a${'[b]'.repeat(40)}=1`)).toThrow());

  it('gives up on an order that takes for ever to find out', () => {
    // All hundred entries are the same record, so each comparison ends in a tie and has to go
    // through all ten sort keys with their long names.
    const endless = Array(100).fill({ _id: 'x', name: 'á'.repeat(100_000) });
    expect(() => search(people, endless, { $sort: 'name '.repeat(10) }, () => true)).toThrow(expect.objectContaining({ status: 400 }));
  });

  it('works a value out once for each record, whatever many conditions ask of it', () => {
    const worked: string[] = [];
    // `push` returns the new length, so `x` gets the mean 1 and `y` gets 2, while `worked` notes
    // each calculation.
    const rated = new Table('test-rated', { mean: computed(number(), ({ _id }) => worked.push(_id)) });
    for (const _id of ['x', 'y']) rated.load(_id, { _id } as never);
    // The conditions ask for -1 to -100, which no mean equals, so none of them can end the `$or`
    // early.
    const many = Array.from({ length: 100 }, (_, n) => `$or[${n}][mean]=-${n + 1}`).join('&');
    expect(search(rated, rated.all(), parseQuery(`/x?${many}`), () => true).total).toBe(0);
    expect(worked).toEqual(['x', 'y']);
  });

  it('filters with a body as with a query', () => {
    // Values come as real booleans and lists here, not as text. Of `a` and `c`, the first is paid,
    // which leaves `c`.
    const matches = filter(people.fields, { _id: { $in: ['a', 'c'] }, paid: false });
    expect([...people.all()].filter((record) => matches(record as never)).map(({ _id }) => _id)).toEqual(['c']);
  });
});
