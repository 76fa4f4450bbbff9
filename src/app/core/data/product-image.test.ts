/*
 * Checks which pictures ProductImageService knows after good and failed loads, and how it gets
 * them inside the Android shell. The helper builds the service on a fake server and settles both
 * index requests of a load, with null standing for a refusal.
 */
import { TestBed } from '@angular/core/testing';

import { FakeApi } from '../testing/fake-api';
import { ProductImageService } from './product-image.service';

describe('product pictures', () => {
  afterEach(() => {
    // Takes back the shell settings and the stubbed fetch, so that the next test does not run as
    // Android.
    delete window.tavro;
    vi.unstubAllGlobals();
  });

  function open() {
    const api = new FakeApi();
    TestBed.configureTestingModule({ providers: [api.provider] });
    const pictures = TestBed.inject(ProductImageService);
    let isFailed = false;
    const load = (products: object[] | null, packagings: object[] | null) => {
      pictures.load().subscribe({ error: () => (isFailed = true) });
      const settle = (name: string, reply: object[] | null) =>
        reply ? api.answer(name, reply) : api.refuse(name);
      // The packaging index is settled first: a refused product index fails the whole forkJoin,
      // which then drops the other request while it is still open.
      settle('GET /product-images/packaging-index', packagings);
      settle('GET /product-images/index', products);
      return !isFailed;
    };
    return { api, pictures, load };
  }

  it('are known as far as the server tells them', () => {
    const { pictures, load } = open();
    expect(load([{ productId: 1, version: 2 }], [{ packagingId: 5, version: 3 }])).toBe(true);
    // The new product index replaces the old one, so product 1 is gone. The refused packaging
    // index is tolerated and leaves packaging 5 at version 3.
    expect(load([{ productId: 7, version: 4 }], null)).toBe(true);
    expect([1, 7].map((id) => pictures.hasImage(id))).toEqual([false, true]);
    expect(pictures.urlForCard(7, 5)).toContain('/api/product-images/packaging/5/raw?v=3');
    // Without the product index the load fails, but the pictures known before stay.
    expect(load(null, [])).toBe(false);
    expect(pictures.hasImage(7)).toBe(true);
  });

  it('are downloaded once where the shell loads none from the store server', async () => {
    window.tavro = { platform: 'android', apiBaseUrl: 'http://10.0.0.2:8082' };
    const download = vi.fn(async () => new Response('jpeg'));
    vi.stubGlobal('fetch', download);
    URL.createObjectURL = () => 'blob:tea';
    const { pictures, load } = open();
    load([{ productId: 1, version: 2 }], []);
    // The first call starts the download and the second finds it under way; both return null until
    // the picture is there.
    expect([pictures.urlFor(1), pictures.urlFor(1)]).toEqual([null, null]);
    await vi.waitFor(() => expect(pictures.urlFor(1)).toBe('blob:tea'));
    expect(download.mock.calls).toEqual([['http://10.0.0.2:8082/api/product-images/1/raw?v=2']]);
  });
});
