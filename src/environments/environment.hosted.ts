export const environment = {
  hosted: true,
  development: false,
  // A hosted page finds its server by its own address or not at all.
  apiUrl: '',
  androidDownloads: '',
};
