import { Service } from '@angular/core';

import { Changes } from './changes';

/** Of goods: their stock, cost or prices. */
@Service()
export class CatalogueChanges extends Changes {}
