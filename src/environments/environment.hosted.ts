export const environment = {
  hosted: true,
  development: false,
};
