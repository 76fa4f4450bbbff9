import { storeComputerUrl } from './store-computer';

export const environment = {
  hosted: false,
  development: true,
  apiUrl: storeComputerUrl,
};
