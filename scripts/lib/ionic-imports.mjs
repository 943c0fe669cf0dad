const kebab = (name) => name.replace(/([a-z])([A-Z])/g, '$1-$2').toLowerCase();

/**
 * ESLint rule: each of the framework's components comes from its own file. The bundler keeps whatever one page takes
 * from the package's index in the code that every page loads. `eslint --fix` rewrites such imports.
 */
export const ionicImports = {
  meta: { type: 'problem', fixable: 'code', schema: [], messages: { index: "Import from '@ionic/angular/<file>'; run eslint --fix." } },
  create: (context) => ({
    ImportDeclaration(node) {
      if (node.source.value !== '@ionic/angular' || node.importKind === 'type') {
        return;
      }
      context.report({
        node,
        messageId: 'index',
        fix: (fixer) => {
          const names = node.specifiers.map((specifier) => specifier.imported.name);
          const isValue = (name) => /^Ion[A-Z]|Controller$/.test(name);
          const types = names.filter((name) => !isValue(name));
          const lines = names.filter(isValue).map((name) => `import { ${name} } from '@ionic/angular/${kebab(name)}';`);
          return fixer.replaceText(
            node,
            [...lines, ...(types.length ? [`import type { ${types.join(', ')} } from '@ionic/angular';`] : [])].join('\n'),
          );
        },
      });
    },
  }),
};
