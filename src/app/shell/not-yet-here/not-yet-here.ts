import type { Route } from '@angular/router';

/** Stands in for every page that is still being built. */
export const notYetHere: NonNullable<Route['loadComponent']> = () =>
  import('./not-yet-here.component').then((file) => file.NotYetHereComponent);
