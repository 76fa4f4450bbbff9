/*
 * Keeps at most one JPEG for each product and each packaging, and serves it. One set of four
 * routes is built twice, differing in paths, in the value of shows and in the function that looks
 * up what is shown. Callers read versions from the index and bytes from the raw route; an upload
 * replaces the stored row by one with a new id, which is that version.
 */
import { pictureUpTo, record } from '../../fields.ts';
import { notFound } from '../../refusals.ts';
import { anyone, Download, route, signedIn, type Right } from '../../routes.ts';
import { newId, type StoreData } from '../../state.ts';
import { Table } from '../../table.ts';
import { findProduct } from '../catalogue/data.ts';

interface StoredPicture {
  /** New with every upload: the picture's version. */
  id: number;
  shows: 'product' | 'packaging';
  shownId: number;
  /** Base64. */
  jpeg: string;
}

export interface PicturesData {
  pictures: Table<StoredPicture, Omit<StoredPicture, 'jpeg'>>;
}

export const noPictures = (): PicturesData => ({
  pictures: new Table({ by: ['shownId'], also: ['shows'] }),
});

const upload = record({ image: pictureUpTo(200, ['jpeg']) });
const mayChange: Right[] = ['EDIT_CARD_IMAGE', 'PAGE_PRODUCTS'];

/**
 * A packaging of an archived product counts as missing, so no picture can be uploaded for it.
 */
function findPackaging(data: StoreData, id: number): void {
  const isThere = data.products.some(
    ({ archived, packagings }) => !archived && packagings.some((each) => each.id === id),
  );
  if (!isThere) throw notFound('Packaging');
}

/**
 * Without an old picture nothing happens, so a first upload and a repeated DELETE both pass
 * through here.
 */
function removePicture({ pictures }: StoreData, shows: StoredPicture['shows'], shownId: number) {
  for (const old of pictures.where({ shows, shownId })) pictures.remove(old);
}

const routesFor = (
  shows: StoredPicture['shows'],
  path: string,
  indexPath: string,
  findShown: (data: StoreData, id: number) => unknown,
) => [
  route('GET', indexPath, signedIn, ({ data }) =>
    // One picture each, so that its version is all there is to add up: no picture is read.
    Array.from(data.pictures.totals('shownId', 'id', { shows }), ([shownId, version]) => ({
      [`${shows}Id`]: shownId,
      version,
    })),
  ),

  // Pages show it as a plain picture, which sends no token.
  route('GET', `${path}/:id/raw`, anyone, ({ data }, { id }) => {
    const [picture] = data.pictures.where({ shows, shownId: id });
    if (!picture) throw notFound('Picture');
    return new Download(null, 'image/jpeg', Buffer.from(picture.jpeg, 'base64'), { lasting: true });
  }),

  route('PUT', `${path}/:id`, { needs: mayChange, body: upload }, ({ data }, { id, body }) => {
    // Comes before the removal: when this throws, the old picture stays.
    findShown(data, id);
    removePicture(data, shows, id);
    const version = newId(data, 'picture');
    // Only what follows the comma of the data URL is kept: "data:image/jpeg;base64,AAAA" is stored
    // as "AAAA", which the raw route decodes.
    data.pictures.add({ id: version, shows, shownId: id, jpeg: body.image.split(',')[1]! });
    return { version };
  }),

  route('DELETE', `${path}/:id`, { needs: mayChange }, ({ data }, { id }) =>
    removePicture(data, shows, id),
  ),
];

export const pictureRoutes = [
  ...routesFor('product', '/product-images', '/product-images/index', findProduct),
  ...routesFor(
    'packaging',
    '/product-images/packaging',
    '/product-images/packaging-index',
    findPackaging,
  ),
];
