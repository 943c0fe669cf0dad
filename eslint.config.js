import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';
import { ionicImports } from './scripts/lib/ionic-imports.mjs';

/** The floors of the app and of its service. Each may import from those after it. */
const floors = {
  'src/app': ['pages', 'components', 'directives', 'pipes', 'services', 'core', 'device', 'models', 'util'],
  service: ['main', 'testing', 'app', 'outside', 'demo', 'resources', 'serving', 'records', 'engine'],
};

/** Imports that lead up from one of the folders. */
const upwards = (folder, names) =>
  names.slice(1).map((name, index) => ({
    files: [`${folder}/${name}/**/*.ts`],
    // Tests start the whole service.
    ignores: ['service/**/*.spec.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              group: names.slice(0, index + 1).flatMap((above) => [`@app/${above}`, `../${above}`]),
              message: `Imports go one way: ${names.join(', ')}.`,
            },
          ],
        },
      ],
    },
  }));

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
  ...Object.entries(floors).flatMap(([folder, names]) => upwards(folder, names)),
  {
    files: ['{src,service,e2e}/**/*.ts'],
    languageOptions: { parserOptions: { projectService: true } },
    // Finds a forgotten `await`: what nobody is to wait for says `void`.
    rules: { '@typescript-eslint/no-floating-promises': 'error' },
  },
  {
    // What serves all families handles records of every shape.
    files: ['service/{engine,serving}/**/*.ts', 'service/testing.ts'],
    rules: { '@typescript-eslint/no-explicit-any': 'off' },
  },
  {
    files: ['**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
);
