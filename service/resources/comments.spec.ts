/*
 * Checks who may comment on an occurrence, who is told of it, and what the log of viewed documents
 * keeps. All tests share one service and its seeded occurrences, and what they write stays.
 * Comments and notifications therefore pile up on the same occurrences, which is why totals are
 * compared with a count taken beforehand and lists are narrowed by a filter. Towards the end of
 * the comment tests the whole condo is closed for comments, so tests that need them open have to
 * come earlier.
 */
import { describe, expect, it } from 'vitest';
import { HOME, start } from '../testing';

/**
 * One occurrence for each way of being seen: by the condo, by its author and the management, or by
 * the unit that a parcel is for. The one named 'blocked' is closed by its own setting, while the
 * condo's switch is still open.
 */
const { as } = await start({
  files: [{ _id: 'photo', createdBy: 'bruno', name: 'photo.png', type: 'image/png' }],
  occurrences: [
    { _id: 'notice', condo: HOME, type: 'ADVICE', createdBy: 'ana' },
    { _id: 'blocked', condo: HOME, type: 'ADVICE', createdBy: 'ana', params: { commentsModeration: 'REQUIRED' } },
    { _id: 'private', condo: HOME, type: 'PRIVATE', createdBy: 'bruno', residence: 'u101' },
    { _id: 'parcel', condo: HOME, type: 'GATE', subType: 'DELIVERY', createdBy: 'caio', viewers: { users: [], residences: ['u101'] } },
  ],
});
const list = `condos/${HOME}/occurrences`;
const say = (name: string, where: string, description = 'Olá') => as(name).post(`${list}/${where}/comments`, { description });
const total = async (where: string) => (await as('ana').get(`${list}/${where}`)).body.commentsTotal;

/** Who has unread news of comments there. */
async function told(where: string): Promise<string> {
  // The result follows the order of this array, not the order of the notifications, so the
  // expected strings in the table below must keep to it.
  const names = ['ana', 'gil', 'caio', 'davi', 'bruno', 'carla', 'eva'];
  const news = await Promise.all(names.map((name) => as(name).get(`users/me/notifications?type=COMMENT-NEW&occurrence=${where}`)));
  return names.filter((_, index) => news[index]!.count > 0).join(' ');
}

describe('comments', () => {
  // The rows run from top to bottom on the same data. Authors are missing from their own row, as
  // nobody is told of what they wrote themselves. The last row is refused, and the names in it are
  // those left from the first one: the refusal has added nobody.
  it.each([
    ['notice', 'carla', 200, 'ana gil caio davi bruno'],
    ['blocked', 'carla', 403, ''],
    ['blocked', 'gil', 200, 'ana caio davi bruno carla'],
    ['private', 'carla', 404, ''],
    ['private', 'gil', 200, 'ana bruno'],
    ['parcel', 'bruno', 200, 'ana gil caio'],
    ['notice', 'eva', 404, 'ana gil caio davi bruno'],
  ])('on "%s" from %s: %i, told to "%s"', async (where, name, status, expected) => {
    const answer = await say(name, where);
    expect(answer.status).toBe(status);
    if (status === 403) expect(answer.body.error).toMatch(/^COMMENTS_BLOCKED: /);
    expect(await told(where)).toBe(expected);
  });

  it('stay as others have read them, whatever is written after an answer got lost', async () => {
    // The marks go into the query as they are, so 'b&instead=a' becomes two parameters: once=b and
    // instead=a.
    const send = (marks: string, description: string) => as('bruno').post(`${list}/private/comments?once=${marks}`, { description });
    await send('a', 'Vendo por 100');
    await send('a', 'Vendo por 100');
    await send('b&instead=a', 'Vendo por 200');
    const { body } = await as('ana').get(`${list}/private/comments?description[$regex]=^Vendo`);
    // Three requests leave two comments. The repeated mark 'a' adds nothing, and the one sent
    // instead of it stands beside the first without replacing it. The filter keeps out the comment
    // that gil left here in the table above.
    expect(body.map(({ description }: { description: string }) => description).sort()).toEqual(['Vendo por 100', 'Vendo por 200']);
  });

  it('do not fill the bells of others, however long they are', async () => {
    await say('bruno', 'notice', 'a'.repeat(9000));
    const [{ message }] = (await as('ana').get('users/me/notifications?$sort=-createdAt&$limit=1')).body;
    // The notification carries the name and roughly the first thousand letters of the 9000, then
    // an ellipsis. The pattern allows a range, so the exact place of the cut is left open.
    expect(message).toMatch(/^Bruno Lima: a{900,1000}…$/);
  });

  it('belong to their author, and follow the switch of the condo', async () => {
    const before = await total('notice');
    // The author and the visibility sent here are not taken over: further down the comment still
    // belongs to bruno and is visible. The picture is sent as an object and kept as its id.
    const { _id } = (
      await as('bruno').post(`${list}/notice/comments`, {
        description: '<b>1</b>',
        pictures: [{ _id: 'photo', url: 'x' }],
        createdBy: 'ana',
        visible: false,
      })
    ).body;
    const path = `${list}/notice/comments/${_id}`;
    expect(await total('notice')).toBe(before + 1);
    // Ana manages the condo, yet she may neither change nor delete the comment of somebody else.
    expect((await as('ana').put(path, { description: 'x' })).status).toBe(403);
    expect((await as('ana').delete(path)).status).toBe(403);
    expect((await as('bruno').put(path, { description: '' })).status).toBe(400);
    // The comment is his and he may see this occurrence, but it hangs on another one, so the path
    // leads nowhere.
    expect((await as('bruno').put(`${list}/private/comments/${_id}`, { description: 'x' })).status).toBe(404);
    // A null for the pictures leaves them as they were, while the description is replaced.
    expect((await as('bruno').put(path, { description: '2', pictures: null })).body).toMatchObject({
      description: '2',
      pictures: ['photo'],
      visible: true,
      createdBy: 'bruno',
    });
    const { body, count } = await as('carla').get(
      `${list}/notice/comments?$sort=-createdAt&$limit=1&$page=0&$populate[0][path]=createdBy&$populate[0][select]=firstName residencesVoter&$populate[0][populate][0][path]=residencesVoter&$populate[0][populate][0][select]=identification`,
    );
    // The count covers all comments that match, not just the single one on this page.
    expect(count).toBe(before + 1);
    // An exact comparison: beyond the selected fields only the ids come along, at both levels.
    expect(body[0].createdBy).toEqual({ _id: 'bruno', firstName: 'Bruno', residencesVoter: [{ _id: 'u101', identification: '101' }] });

    await as('ana').put(`condos/${HOME}`, { params: { commentsModeration: 'REQUIRED' } });
    expect((await say('carla', 'notice')).status).toBe(403);
    // The switch of the condo stops residents on a notice but not on a parcel, and it doesn't keep
    // authors from deleting what they wrote before.
    expect((await say('bruno', 'parcel')).status).toBe(200);
    expect((await as('bruno').delete(path)).status).toBe(200);
    // One comment was added and deleted again, and the refused one of carla never counted.
    expect(await total('notice')).toBe(before);
  });
});

describe('the view log', () => {
  it('keeps one entry for each viewer, for the administration to read', async () => {
    const log = `condos/${HOME}/log-viewed-data`;
    const see = async (name: string, documentId: string) => (await as(name).post(log, { model: 'occurrence', documentId })).status;
    // Awaited one after the other, since the order of the entries is checked below. Bruno looks at
    // the same occurrence twice, with gil in between.
    expect([
      await see('bruno', 'private'),
      await see('gil', 'private'),
      await see('bruno', 'private'),
      await see('bruno', 'notice'),
    ]).toEqual([200, 200, 200, 200]);
    // Nobody can log a view of what they may not see.
    expect(await see('carla', 'private')).toBe(404);
    expect((await as('bruno').get(log)).status).toBe(403);
    const { body, count } = await as('ana').get(
      `${log}?$select=user createdAt updatedAt&$populate[0][path]=user&$populate[0][select]=firstName&documentId=private&model=occurrence&$limit=10&$page=0`,
    );
    expect(count).toBe(2);
    // Three views of this occurrence make two entries. Gil stands first because his entry is the
    // newer one; that bruno looked again later doesn't move his up.
    expect(body.map(({ user }: { user: { firstName: string } }) => user.firstName)).toEqual(['Gil', 'Bruno']);
    // An entry gets its updatedAt with a second view, and gil has looked only once. For bruno both
    // times may fall into the same millisecond, hence the >= below.
    expect(body[0].updatedAt).toBeUndefined();
    expect(body[1].updatedAt >= body[1].createdAt).toBe(true);
  });
});
