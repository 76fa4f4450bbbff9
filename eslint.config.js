/*
 * Decides which rules ESLint holds the project's files to, by kind and place. The zones become the
 * options of one import rule, so a lower layer that imports a higher one is an error, and a second
 * rule forbids circles of imports. The blocks add up: a TypeScript file under src gets the general
 * rules and the Angular ones as well.
 */
import angular from 'angular-eslint';
import { importX } from 'eslint-plugin-import-x';
import tseslint from 'typescript-eslint';

const app = './src/app';

/** Who may import what: core, then ui, then printing, then shell, then features. */
const zones = [
  {
    target: `${app}/core`,
    from: [`${app}/ui`, `${app}/printing`, `${app}/shell`, `${app}/features`],
  },
  { target: `${app}/ui`, from: [`${app}/printing`, `${app}/shell`, `${app}/features`] },
  { target: `${app}/printing`, from: [`${app}/shell`, `${app}/features`] },
  { target: `${app}/shell`, from: `${app}/features` },
  { target: './src', from: ['./store-server', './scripts', './tests'] },
];

/**
 * The processor of the src block hands templates written inside components on as .html files, so
 * the template and accessibility rules of the last block reach them too. Names that begin with an
 * underscore may stay unused.
 */
export default tseslint.config(
  { ignores: ['dist/**', 'data/**', '.angular/**', 'test-results/**', 'playwright-report/**'] },
  {
    files: ['**/*.ts'],
    extends: [...tseslint.configs.recommended, ...tseslint.configs.stylistic],
    plugins: { 'import-x': importX },
    settings: {
      'import-x/resolver': { node: { extensions: ['.ts', '.js'] } },
      'import-x/extensions': ['.ts', '.js'],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'] },
    },
    rules: {
      'import-x/no-restricted-paths': ['error', { zones }],
      'import-x/no-cycle': 'error',
      '@typescript-eslint/no-unused-vars': [
        'error',
        { argsIgnorePattern: '^_', varsIgnorePattern: '^_' },
      ],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@angular-eslint/directive-selector': [
        'error',
        { type: 'attribute', prefix: 'app', style: 'camelCase' },
      ],
      '@angular-eslint/component-selector': [
        'error',
        [
          { type: 'element', prefix: 'app', style: 'kebab-case' },
          { type: 'attribute', prefix: 'app', style: 'camelCase' },
        ],
      ],
    },
  },
  {
    files: ['src/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
);
