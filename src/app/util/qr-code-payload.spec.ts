/*
 * Feeds `readPayload` with links, JSON and other texts, and expects undefined for whatever lacks a
 * known feature or a usable id.
 */
import { deliveryCode, readPayload } from './qr-code-payload';

describe('readPayload', () => {
  // In a link the first `s` counts and is decoded: "P+1%2F2" becomes "P 1/2". Ids in JSON may hold
  // only word characters and hyphens, so "../../users/me" is refused.
  it.each([
    [deliveryCode('65a1f0'), { feature: 'DELIVERY', id: '65a1f0' }],
    ['{ "feature": "DELIVERY", "more": 1, "_id": "a-1" }', { feature: 'DELIVERY', id: 'a-1' }],
    ['{"_id":"m1","feature":"MAINTENANCE_ACTION"}', { feature: 'MAINTENANCE_ACTION', id: 'm1' }],
    ['https://acesso.example/porta?x=1&s=P+1%2F2&s=P2', { feature: 'ACCESS', id: 'P 1/2' }],
    ['https://acesso.example/?serial=P1', undefined],
    ['{"_id":"m1","feature":"ACCESS"}', undefined],
    ['{"_id":"m1","feature":"delivery"}', undefined],
    ['{"_id":"../../users/me","feature":"DELIVERY"}', undefined],
    ['{"_id":{"$ne":1},"feature":"DELIVERY"}', undefined],
    ['{"feature":"DELIVERY"}', undefined],
    ['null', undefined],
    ['{}', undefined],
    ['42', undefined],
    ['QB123456785BR', undefined],
    ['', undefined],
  ])('reads %s', (text, payload) => expect(readPayload(text)).toEqual(payload));
});
