import { inject, Service, signal, type WritableSignal } from '@angular/core';
import { catchError, forkJoin, map, type Observable, of, tap } from 'rxjs';

import type { PackagingPicture, PictureRequest, ProductPicture } from '../records/pictures';
import { absoluteApiUrl, platformKind } from '../run/run-settings';
import { ApiService } from '../server/api.service';
import { path } from './request';

/** Versions by id. Always replaced whole: whoever shows a picture reads it here. */
type Versions = ReadonlyMap<number, number>;

/** The pictures of products, and of packagings that have one of their own. */
@Service()
export class ProductImageService {
  private readonly api = inject(ApiService);

  private readonly products = signal<Versions>(new Map());
  private readonly packagings = signal<Versions>(new Map());

  /** What the Android shell has downloaded: its pages load no pictures from the store server. */
  private readonly downloaded = signal<ReadonlyMap<string, string>>(new Map());
  private readonly downloading = new Set<string>();

  /** Asks which pictures there are; they themselves load where they are shown. */
  load(): Observable<void> {
    this.downloading.clear();
    return forkJoin([
      this.api
        .get<ProductPicture[]>('/product-images/index')
        .pipe(
          tap((list) =>
            this.products.set(new Map(list.map((each) => [each.productId, each.version]))),
          ),
        ),
      this.api.get<PackagingPicture[]>('/product-images/packaging-index').pipe(
        tap((list) =>
          this.packagings.set(new Map(list.map((each) => [each.packagingId, each.version]))),
        ),
        // Cards then show the products' own pictures.
        catchError(() => of(null)),
      ),
    ]).pipe(map(() => undefined));
  }

  hasImage(productId: number): boolean {
    return this.products().has(productId);
  }

  hasPackagingImage(packagingId: number | null | undefined): boolean {
    return packagingId != null && this.packagings().has(packagingId);
  }

  /** Null where there is no picture, or none yet. */
  urlFor(productId: number): string | null {
    const version = this.products().get(productId);
    return version === undefined
      ? null
      : this.displayUrl(absoluteApiUrl(`/api/product-images/${productId}/raw?v=${version}`));
  }

  urlForPackaging(packagingId: number | null | undefined): string | null {
    const version = packagingId == null ? undefined : this.packagings().get(packagingId);
    return version === undefined
      ? null
      : this.displayUrl(
          absoluteApiUrl(`/api/product-images/packaging/${packagingId}/raw?v=${version}`),
        );
  }

  /** The packaging's own picture, else the product's. */
  urlForCard(productId: number, packagingId: number | null | undefined): string | null {
    return this.urlForPackaging(packagingId) ?? this.urlFor(productId);
  }

  set(productId: number, image: string): Observable<{ version: number }> {
    return this.save(this.products, productId, path`/product-images/${productId}`, image);
  }

  setPackaging(packagingId: number, image: string): Observable<{ version: number }> {
    const address = path`/product-images/packaging/${packagingId}`;
    return this.save(this.packagings, packagingId, address, image);
  }

  remove(productId: number): Observable<void> {
    return this.drop(this.products, productId, path`/product-images/${productId}`);
  }

  removePackaging(packagingId: number): Observable<void> {
    return this.drop(this.packagings, packagingId, path`/product-images/packaging/${packagingId}`);
  }

  private save(versions: WritableSignal<Versions>, id: number, address: string, image: string) {
    const body: PictureRequest = { image };
    return this.api
      .put<{ version: number }>(address, body)
      .pipe(tap(({ version }) => versions.update((known) => new Map(known).set(id, version))));
  }

  private drop(versions: WritableSignal<Versions>, id: number, address: string) {
    return this.api
      .delete<void>(address)
      .pipe(
        tap(() =>
          versions.update((known) => new Map([...known].filter(([shownId]) => shownId !== id))),
        ),
      );
  }

  private displayUrl(address: string): string | null {
    if (platformKind() !== 'android') return address;
    const local = this.downloaded().get(address);
    if (!local) void this.download(address);
    return local ?? null;
  }

  /** A picture that could not be had is asked for again when the cards are next opened. */
  private async download(address: string): Promise<void> {
    if (this.downloading.has(address)) return;
    this.downloading.add(address);
    try {
      const reply = await fetch(address);
      if (!reply.ok) return;
      const local = URL.createObjectURL(await reply.blob());
      this.downloaded.update((known) => new Map(known).set(address, local));
    } catch {
      // The card keeps its initial.
    }
  }
}
