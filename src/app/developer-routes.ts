import type { Routes } from '@angular/router';

/** Pages for developers; a build for shops has none, see `developer-routes.development.ts`. */
export const developerRoutes: Routes = [];
