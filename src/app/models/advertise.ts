import { idOf, Json, listOf, Source } from './entity';
import { File } from './file';

/** The categories in the order in which they are offered. */
export const CATEGORIES_LABEL = {
  FOOD: 'Alimentos',
  PET: 'Animais e acessórios',
  CHILD: 'Bebês e crianças',
  ELECTRONIC: 'Eletrônicos',
  JOB_SERVICE: 'Empregos e serviços',
  SPORTS: 'Esportes',
  REALTY: 'Imóveis',
  FASHION_BEAUTY: 'Moda e beleza',
  FURNITURE: 'Móveis e eletrodomésticos',
  VEHICLE: 'Veículos',
  OTHER: 'Outros',
};
export type AdvertiseCategory = keyof typeof CATEGORIES_LABEL;

export const CATEGORIES_ICON: Readonly<Record<AdvertiseCategory, string>> = {
  FOOD: 'restaurant-outline',
  PET: 'paw-outline',
  CHILD: 'happy-outline',
  ELECTRONIC: 'laptop-outline',
  JOB_SERVICE: 'briefcase-outline',
  SPORTS: 'football-outline',
  REALTY: 'home-outline',
  FASHION_BEAUTY: 'shirt-outline',
  FURNITURE: 'bed-outline',
  VEHICLE: 'car-outline',
  OTHER: 'ellipsis-horizontal',
};

export const CONDITIONS_LABEL = { NEW: 'Novo', USED: 'Usado' };
export type AdvertiseCondition = keyof typeof CONDITIONS_LABEL;

/** What its author says of an ad; its pictures and residence by their ids. */
export interface AdvertiseValues {
  title: string;
  description: string;
  /** In reais. */
  price?: number;
  /** Its digits alone. */
  phone?: string;
  state: AdvertiseCondition;
  category: AdvertiseCategory;
  residence?: string;
  /** Shown to the people of all condos. */
  public: boolean;
  pictures: string[];
}

/** What a resident offers, as the service lists it. */
export interface Advertise extends Omit<AdvertiseValues, 'residence' | 'pictures'> {
  readonly _id: string;
  readonly createdAt: string;
  readonly updatedAt?: string;
  readonly createdBy?: Source;
  readonly residence?: Source;
  readonly pictures: File[];
  readonly city?: string;
}

export function buildAdvertise(source: Json): Advertise {
  return { ...(source as Advertise), pictures: listOf(File, source.pictures) };
}

export function valuesOf({ title, description, price, phone, state, category, residence, pictures, ...ad }: Advertise): AdvertiseValues {
  return { title, description, price, phone, state, category, residence: idOf(residence), public: ad.public, pictures: pictures.map(idOf) };
}

/** The body of an ad, which the service takes whole: what is left out is empty. */
export function buildAdvertiseBack({ pictures, ...values }: AdvertiseValues): Partial<AdvertiseValues> {
  return { ...values, ...(pictures.length > 0 && { pictures }) };
}
