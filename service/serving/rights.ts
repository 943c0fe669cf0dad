import type { Row } from '../engine/store';
import type { User } from '../records/person';
import { unitsOf, wrote } from '../records/residences';
import { has, type Post, POSTS, type Role, WORKERS } from '../records/roles';
import type { Context } from './context';

/** A role in the condo of the path, or a test of the person and the record. One that holds is enough. */
export type Right<R = any> = Role | ((ctx: Context, record: R) => boolean);
export type Rights<R = any> = readonly Right<R>[];

export const isAllowed = <R>(ctx: Context, rights: Rights<R>, record: R): boolean =>
  rights.some((right) => (typeof right === 'string' ? ctx.is(right) : right(ctx, record)));

export const anyone: Right = () => true;
/** The post in which the person acts in the condo of the path. */
export const postOf = (ctx: Context): Post | undefined => (Object.keys(POSTS) as Post[]).find((post) => ctx.is(...POSTS[post]));
export const author: Right<Row> = ({ user }, record) => wrote(user, record);
/** The person whose own record it is. */
export const themself: Right<User> = ({ user }, record) => record._id === user._id;
/** Whether the person may name the residence in a record. Only people who work for the condo name those of others. */
export const speaksFor = ({ user, params }: Context, unit: string | undefined, workers = WORKERS): boolean =>
  unit === undefined || has(user, params['condo'], ...workers) || unitsOf(user).includes(unit);
/** Those who live or vote in the residence of the path. */
export const resident: Right = ({ user, params }) => unitsOf(user).includes(params['residence'] ?? '');
