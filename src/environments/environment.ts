export const environment = {
  hosted: false,
  development: false,
};
