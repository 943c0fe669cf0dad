/*
 * Fills the classifieds with ads by the cast's residents. A fixed list gives the texts and names
 * the things to picture; the pictures are made first, and then each ad is stored with their ids,
 * its author's home and a time that follows from its place in the list. The authors and their
 * residences must already be stored, because phone, condo and residence are read from them.
 */
import { localNow } from '../engine/days';
import { advertises } from '../records/advertises';
import { residences } from '../records/residences';
import { users } from '../records/users';
import type { Cast } from './posts';
import { pictureOf, type Thing } from './things';

/**
 * The fields that a stored ad takes, except that pictures are named by the thing they show;
 * seedAds swaps the names for ids.
 */
type Ad = Omit<Parameters<typeof advertises.insert>[0], 'pictures'> & { pictures?: Thing[] };

/** The newest first. */
const offersOf = ({ bruno, carla, neighbours }: Cast): Ad[] => [
  {
    createdBy: carla,
    title: 'Bicicleta aro 29',
    description: 'Quadro de alumínio, 21 marchas, pneus novos.\nUsada só no parque aos domingos. Pode ser vista no bicicletário.',
    price: 1250,
    category: 'SPORTS',
    public: true,
    pictures: ['bike', 'bikeWheel', 'bikeSaddle'],
  },
  {
    createdBy: bruno,
    title: 'Aulas de matemática',
    description: 'Reforço para o ensino fundamental e médio, no salão de estudos ou em casa. O valor é por hora.',
    price: 80,
    state: 'NEW',
    category: 'JOB_SERVICE',
    public: true,
  },
  {
    createdBy: neighbours[2],
    title: 'Bolos e tortas por encomenda',
    description: 'Chocolate, cenoura, limão e fubá. Encomendas até quinta-feira para o fim de semana.',
    price: 65.5,
    state: 'NEW',
    category: 'FOOD',
    pictures: ['cake'],
  },
  {
    createdBy: neighbours[5],
    title: 'Sofá de três lugares',
    description: 'Tecido azul, sem manchas. Não passou pela porta do apartamento novo.',
    price: 890,
    category: 'FURNITURE',
    public: true,
    pictures: ['sofa'],
  },
  {
    createdBy: neighbours[1],
    title: 'Notebook de 15 polegadas com carregador e mochila',
    description: '16 GB de memória, bateria trocada em março.',
    price: 2100,
    category: 'ELECTRONIC',
    pictures: ['laptop'],
  },
  {
    createdBy: neighbours[8],
    title: 'Berço com colchão',
    description: 'Acompanha dois jogos de lençol.',
    price: 380,
    category: 'CHILD',
    pictures: ['crib'],
  },
  {
    createdBy: neighbours[3],
    title: 'Vaga de garagem para alugar',
    description: 'Vaga coberta no subsolo 1, ao lado do elevador do bloco B. Só para moradores.',
    price: 220,
    category: 'REALTY',
    pictures: ['parking'],
  },
  {
    createdBy: carla,
    title: 'Caixa de transporte para gatos',
    description: 'Tamanho médio. Doação: é só vir buscar.',
    category: 'PET',
    pictures: ['carrier'],
  },
  {
    createdBy: neighbours[6],
    title: 'Vestido de festa, tamanho M',
    description: 'Usado uma vez, já lavado.',
    price: 149.9,
    category: 'FASHION_BEAUTY',
    public: true,
    pictures: ['dress'],
  },
  {
    createdBy: neighbours[9],
    title: 'Carro compacto 2019',
    description: 'Único dono, 48.000 km, revisões em dia. Aceito carta de crédito.',
    price: 52_900,
    category: 'VEHICLE',
    public: true,
    pictures: ['car'],
  },
  {
    createdBy: neighbours[4],
    title: 'Violão com capa',
    description: 'Cordas de nylon, ótimo para quem está começando.',
    price: 320,
    category: 'OTHER',
    pictures: ['guitar'],
  },
  {
    createdBy: neighbours[7],
    title: 'Furadeira de impacto',
    description: 'Com maleta e jogo de brocas.',
    price: 175,
    category: 'OTHER',
    pictures: ['drill'],
  },
  {
    createdBy: neighbours[16],
    title: 'Mudas de plantas',
    description: 'Jiboia, espada-de-são-jorge e costela-de-adão, em vasos de barro.',
    price: 25,
    state: 'NEW',
    category: 'OTHER',
    public: true,
    pictures: ['plants'],
  },
];

/** What people offer each other: enough for a second page. */
export async function seedAds(cast: Cast): Promise<void> {
  const offers = offersOf(cast);
  // Promise.all keeps the order, so pictures[3] belongs to offers[3], and an ad without pictures
  // gets an empty list. All of them are awaited before the first insert, so a picture that fails
  // leaves no ads behind.
  const pictures = await Promise.all(offers.map(({ pictures: things = [] }) => Promise.all(things.map(pictureOf))));
  offers.forEach((ad, index) => {
    // Every author needs a user record with at least one residence; the ad belongs to the first
    // one and to that residence's condo.
    const author = users.get(ad.createdBy)!;
    const [residence] = author.residencesUser;
    // The order of the fields matters. State and phone come before the spread, so an ad may
    // replace them: the maths lessons say NEW, while the bicycle stays USED. Pictures come after
    // it, or the names of things would be stored instead of ids. Each ad is 31 hours older than
    // the one before: the first is 2 hours old, the second 33 and the thirteenth 374, about 15 and
    // a half days.
    advertises.insert({
      state: 'USED',
      phone: author.phones[0],
      ...ad,
      condo: residences.get(residence)!.condo,
      residence,
      pictures: pictures[index]!.map(({ _id }) => _id),
      createdAt: localNow()
        .subtract(index * 31 + 2, 'hour')
        .toISOString(),
    });
  });
}
