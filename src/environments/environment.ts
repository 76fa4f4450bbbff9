import { storeComputerUrl } from './store-computer';

export const environment = {
  /** True only in the build that is served to many stores, each at an address of its own. */
  hosted: false,
  development: false,
  /** The store server, unless the shell or the page's address names another. */
  apiUrl: storeComputerUrl,
  /** Where the packages for Android tills lie: an HTTPS address that ends in "/". Without one, nothing looks for updates. */
  androidDownloads: '',
};
