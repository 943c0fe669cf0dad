import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';
import { ionicImports } from './scripts/lib/ionic-imports.mjs';

/** The layers of the app. Each may import from those after it. */
const layers = ['pages', 'components', 'directives', 'pipes', 'services', 'core', 'device', 'models', 'util'];

export default tseslint.config(
  { ignores: ['dist/', '.cache/', '.data/'] },
  {
    files: ['**/*.ts'],
    extends: [...tseslint.configs.recommended, ...tseslint.configs.stylistic, ...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    plugins: { app: { rules: { 'ionic-imports': ionicImports } } },
    rules: {
      'app/ionic-imports': 'error',
      '@typescript-eslint/consistent-type-definitions': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      // Selectors and output names are those that the app's pages have always used.
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/directive-selector': 'off',
      '@angular-eslint/no-output-on-prefix': 'off',
      '@angular-eslint/component-class-suffix': 'off',
    },
  },
  ...layers.slice(1).map((layer, index) => ({
    files: [`src/app/${layer}/**/*.ts`],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              group: layers.slice(0, index + 1).map((above) => `@app/${above}`),
              message: `Imports go one way: ${layers.join(', ')}.`,
            },
          ],
        },
      ],
    },
  })),
  {
    files: ['{src,service,e2e}/**/*.ts'],
    languageOptions: { parserOptions: { projectService: true } },
    // Finds a forgotten `await`: what nobody is to wait for says `void`.
    rules: { '@typescript-eslint/no-floating-promises': 'error' },
  },
  {
    // The engine handles records of every shape.
    files: ['service/engine/**/*.ts', 'service/testing.ts'],
    rules: { '@typescript-eslint/no-explicit-any': 'off' },
  },
  {
    files: ['**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
);
