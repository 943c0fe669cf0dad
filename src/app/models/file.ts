/*
 * Models an uploaded file and decides from its type string how it is presented: its label, its
 * icon, and whether a thumbnail has to be waited for. The kind predicates rest on one shared test,
 * isOfKind, and the label and icon methods ask them in a fixed order. For images and videos
 * hasLoaded starts false, until onThumbnailLoad or onThumbnailError sets it.
 */
import { Entity, Source, recordOf, take } from './entity';
import { live } from './live';

const ICONS = 'assets/img/';

/** An uploaded file. */
export class File extends Entity {
  static readonly PDF_ICON = 'pdf-icon.png';
  static readonly DOC_ICON = 'doc-icon.png';
  static readonly PRESENTATION_ICON = 'ppt-icon.png';
  static readonly SPREADSHEET_ICON = 'xls-icon.png';
  static readonly GENERAL_ICON = 'general-file-icon.png';
  static readonly AUDIO_ICON = 'audio-thumbnail.png';
  static readonly NO_IMAGE = ICONS + 'no-image.png';
  /**
   * Types that belong to a kind besides those that contain its name. 'application/pdf' has to be
   * listed, as it doesn't contain 'document'.
   */
  static readonly FILE_TYPES = {
    video: ['video/mp4'],
    audio: ['audio/3gpp'],
    document: [
      'application/pdf',
      'application/vnd.openxmlformats-officedocument.presentationml.presentation',
      'text/plain',
      'application/octet-stream',
      'text/x-vcard',
    ],
    image: ['image', 'jpeg', 'jpg', 'png'],
  };

  createdAt?: string;
  name = '';
  tags: string[] = [];
  thumbnail = '';
  url = '';
  type = '';
  format = '';
  publicId?: string;
  videoThumbnail?: string;
  /** Whether the thumbnail has arrived, or failed: a placeholder keeps its place until then. */
  hasLoaded = false;

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      this.createdAt = data.createdAt;
      take(this, data, 'name', 'tags', 'thumbnail', 'url', 'type', 'format');
      this.publicId = data.publicId || '';
      this.videoThumbnail = data.videoThumbnail;
      // Has to come after take: with the type still empty, no file would count as an image or
      // video and hasLoaded would be true for all.
      this.hasLoaded = !this.isImage() && !this.isVideo();
    }
    return live(this);
  }

  isVideo(): boolean {
    return this.isOfKind('video');
  }

  isImage(): boolean {
    return this.isOfKind('image');
  }

  isAudio(): boolean {
    return this.isOfKind('audio');
  }

  isDocument(): boolean {
    return this.isOfKind('document');
  }

  isGeneralFile(): boolean {
    // An empty type matches no kind and so ends up here too.
    return !this.isVideo() && !this.isImage() && !this.isAudio() && !this.isDocument();
  }

  isPDF(): boolean {
    return this.type.includes('pdf');
  }

  isPresentation(): boolean {
    return this.type.includes('presentation');
  }

  isSpreadSheet(): boolean {
    return this.type.includes('spreadsheet');
  }

  /** The address of the picture that lists show for the file. */
  getDocumentIcon(): string {
    if (this.isImage()) return this.thumbnail;
    // Comes before the finer tests, so a type outside the four kinds never reaches them. The
    // openxmlformats spreadsheet type contains 'document', gets past this line and receives the
    // spreadsheet icon.
    if (this.isGeneralFile()) return ICONS + File.GENERAL_ICON;
    if (this.isPDF()) return ICONS + File.PDF_ICON;
    if (this.isPresentation()) return ICONS + File.PRESENTATION_ICON;
    if (this.isSpreadSheet()) return ICONS + File.SPREADSHEET_ICON;
    if (this.isAudio() || this.isVideo()) return ICONS + File.AUDIO_ICON;
    return ICONS + File.DOC_ICON;
  }

  get fileTypeLabel(): string {
    if (this.isVideo()) return 'Video';
    if (this.isImage()) return 'Imagem';
    if (this.isAudio()) return 'Áudio';
    if (this.isDocument()) return 'Documento';
    return this.format;
  }

  get createdAtDate(): string {
    // A missing date reads as today. The day is that of the viewer's time zone, so a moment near
    // midnight can show as the neighbouring day.
    return new Date(this.createdAt ?? Date.now()).toLocaleDateString('pt-BR');
  }

  get firstTag(): string {
    return this.tags[0] ?? '';
  }

  /** What people call the file. */
  get title(): string {
    return this.firstTag || this.name;
  }

  getFileExtension(): string {
    return extensionOf(this.name);
  }

  onThumbnailLoad(): void {
    this.hasLoaded = true;
  }

  onThumbnailError(): void {
    this.hasLoaded = true;
    this.thumbnail = File.NO_IMAGE;
  }

  createBackObject() {
    // An empty id becomes undefined, which JSON leaves out, so a new file isn't sent with an id of
    // ''.
    return {
      _id: this._id || undefined,
      createdAt: this.createdAt,
      name: this.name,
      tags: this.tags,
      thumbnail: this.thumbnail,
      url: this.url,
      type: this.type,
      format: this.format,
      publicId: this.publicId,
    };
  }

  private isOfKind(kind: keyof typeof File.FILE_TYPES): boolean {
    // The second test widens the list: 'video/quicktime' isn't listed but contains 'video'. One
    // type may match two kinds, and then the order in which callers ask decides.
    return File.FILE_TYPES[kind].includes(this.type) || this.type.includes(kind);
  }
}

/** What follows the last point, or the whole name when it has none. */
function extensionOf(fileName: string): string {
  // Without a point lastIndexOf gives -1, so the slice starts at 0.
  return fileName.slice(fileName.lastIndexOf('.') + 1);
}
