/*
 * Holds one identity document and passes it between the service and the screens. The constructor
 * fills the fields from a sent record or leaves them blank, and `createBackObject` makes the body
 * to send, with pictures reduced to their ids.
 */
import { Source, listOf, recordOf } from './entity';
import { File } from './file';

export type IdDocumentType = 'RG' | 'CPF' | 'DRIVER_LICENCE' | 'PASSPORT' | 'CNPJ' | 'RA';

/** An identity document of a person; it lives in the person's `ids`. */
export class IdDocument {
  static readonly TYPES = {
    RG: 'RG',
    CPF: 'CPF',
    DRIVER_LICENCE: 'DRIVER_LICENCE',
    PASSPORT: 'PASSPORT',
    CNPJ: 'CNPJ',
    RA: 'RA',
  } as const;

  static readonly TYPES_LABEL: Readonly<Record<string, string>> = {
    RG: 'RG',
    CPF: 'CPF',
    DRIVER_LICENCE: 'CNH',
    PASSPORT: 'Passaporte',
    CNPJ: 'CNPJ',
    RA: 'RA',
  };

  number = '';
  type: IdDocumentType | '' = '';
  pictures: File[] = [];

  constructor(source?: Source) {
    const data = recordOf(source);
    if (data) {
      this.number = String(data.number || '');
      this.type = data.type || '';
      this.pictures = listOf(File, data.pictures);
    }
  }

  /**
   * Copies the fields of a blank document over this one, so whoever holds this object sees it
   * emptied.
   */
  construcEmptyObject(): void {
    Object.assign(this, new IdDocument());
  }

  /**
   * Undefined while the type is blank.
   */
  get typeLabel(): string | undefined {
    return IdDocument.TYPES_LABEL[this.type];
  }

  createBackObject() {
    return { type: this.type, number: this.number, pictures: this.pictures.map((picture) => picture.id) };
  }
}
