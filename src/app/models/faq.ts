import { live } from './live';

/** The kinds of what an answer consists of. */
class ContentTypes {
  static readonly TYPE_TEXT = 0;
  static readonly TYPE_VIDEO = 1;
  static readonly TYPE_IMAGE = 2;
  static readonly TYPE_GIF = 3;
}

interface ContentItem {
  text?: string;
  url?: string;
  type: number;
}

/** One element of an answer. */
export class FaqContentItem extends ContentTypes {
  readonly text?: string;
  readonly url?: string;
  readonly type: number;

  constructor({ text, url, type }: ContentItem) {
    super();
    this.text = text;
    this.url = url;
    this.type = type;
  }

  isText(): boolean {
    return this.type === FaqContentItem.TYPE_TEXT;
  }

  isVideo(): boolean {
    return this.type === FaqContentItem.TYPE_VIDEO;
  }

  isImage(): boolean {
    return this.type === FaqContentItem.TYPE_IMAGE;
  }

  isGif(): boolean {
    return this.type === FaqContentItem.TYPE_GIF;
  }
}

/** A question of the manual with its answer. */
export class FaqQuestion extends ContentTypes {
  readonly content: FaqContentItem[];

  /** @param role whom it is for, '' where it's for everybody */
  constructor(
    readonly title = '',
    content: ContentItem[] = [],
    readonly role = '',
  ) {
    super();
    this.content = content.map((item) => new FaqContentItem(item));
  }
}

/** A part of the manual, whose questions are shown while it is expanded. */
export class FaqSection {
  expanded = false;

  constructor(
    readonly title = '',
    readonly list: FaqQuestion[] = [],
  ) {
    return live(this);
  }
}
