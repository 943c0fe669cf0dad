import { Json } from './entity';

/** The navigation parameter under which an opener passes a function that takes one `ViewCallback`. */
export const VIEW_CALLBACK = 'VIEW_CALLBACK';

/** What a page that changes or picks something tells its opener. */
export class ViewCallback<Data extends object = Json> {
  constructor(
    /** The opener's data changed and it should load again. */
    readonly shouldReload: boolean,
    readonly data: Data = {} as Data,
  ) {}
}
