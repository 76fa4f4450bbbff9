import application from '../package.json' with { type: 'json' };

/** Raised with every release. */
export const { version } = application;
