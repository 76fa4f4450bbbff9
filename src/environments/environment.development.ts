export const environment = {
  hosted: false,
  development: true,
};
