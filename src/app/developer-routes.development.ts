import type { Routes } from '@angular/router';

export const developerRoutes: Routes = [
  {
    path: 'gallery',
    loadComponent: () =>
      import('./gallery/gallery.component').then((file) => file.GalleryComponent),
  },
  {
    path: 'gallery/product',
    loadComponent: () =>
      import('./gallery/product/product.component').then((file) => file.GalleryProductComponent),
  },
];
