import { placeStandInShell } from '../stand-in-shell';
import { storeComputerUrl } from './store-computer';

placeStandInShell();

export const environment = {
  hosted: false,
  development: true,
  apiUrl: storeComputerUrl,
  androidDownloads: 'https://downloads.example.com/',
};
