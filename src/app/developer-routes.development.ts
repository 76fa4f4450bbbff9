/*
 * Registers the gallery page, imported lazily rather than with the routes.
 */
import type { Routes } from '@angular/router';

export const developerRoutes: Routes = [
  {
    path: 'gallery',
    loadComponent: () =>
      import('./gallery/gallery.component').then((file) => file.GalleryComponent),
  },
];
