import { describe, expect, it } from 'vitest';
import { toQuery, withinDays } from './query';

describe('toQuery', () => {
  it('writes objects and lists in brackets, in order, and leaves empty ones out', () => {
    const query = toQuery({
      $populate: [{ path: 'picture', select: 'thumbnail url' }, 'residencesUser'],
      $and: [],
      'params.residentCanReserve': true,
      startDate: { $gte: new Date(0) },
      $page: 0,
    });
    expect(query.keys().map((key) => `${key}=${query.get(key)}`)).toEqual([
      '$populate[0][path]=picture',
      '$populate[0][select]=thumbnail url',
      '$populate[1]=residencesUser',
      'params.residentCanReserve=true',
      'startDate[$gte]=1970-01-01T00:00:00.000Z',
      '$page=0',
    ]);
  });

  it('encodes typed text exactly once', () => {
    const typed = 'a&b=c#d+é 100%';
    const written = toQuery({ name: { $regex: typed } }).toString();
    expect(new URLSearchParams(written).get('name[$regex]')).toBe(typed);
  });
});

it('takes whole days of this phone', () => {
  expect(withinDays('2027-01-30', '2027-01-31')).toEqual({ $gte: new Date('2027-01-30T00:00'), $lte: new Date('2027-01-31T23:59:59.999') });
});
