/*
 * Answers two requests from within the service, so that the app needs no outside host for them.
 * The table is split once, when the module loads: each line becomes six columns, and the look-up
 * searches them by the first. Both answers are fixed, and nothing here reads or writes a record.
 */
import type { FastifyInstance } from 'fastify';
import { page } from './engine/page';

/** A few real postal codes, in place of the public look-up service. */
const POSTAL_CODES = `
80010000|Praça General Osório||Centro|Curitiba|PR
80240000|Avenida Sete de Setembro|de 3616 ao fim - lado par|Água Verde|Curitiba|PR
80420090|Alameda Doutor Carlos de Carvalho|até 799/800|Centro|Curitiba|PR
80530000|Avenida Cândido de Abreu|até 777 - lado ímpar|Centro Cívico|Curitiba|PR
13076000|Rua das Palmeiras||Jardim América|Campinas|SP
01001000|Praça da Sé|lado ímpar|Sé|São Paulo|SP
01310100|Avenida Paulista|de 612 a 1510 - lado par|Bela Vista|São Paulo|SP
01310200|Avenida Paulista|de 1512 a 2132 - lado par|Bela Vista|São Paulo|SP
04538133|Avenida Brigadeiro Faria Lima|de 3253 ao fim - lado ímpar|Itaim Bibi|São Paulo|SP
05424020|Rua Ferreira de Araújo|de 331/332 ao fim|Pinheiros|São Paulo|SP
20040020|Praça Floriano||Centro|Rio de Janeiro|RJ
22041001|Avenida Nossa Senhora de Copacabana|de 661 a 1033 - lado ímpar|Copacabana|Rio de Janeiro|RJ
22410003|Rua Visconde de Pirajá|de 338 ao fim - lado par|Ipanema|Rio de Janeiro|RJ
30130010|Praça Sete de Setembro||Centro|Belo Horizonte|MG
30140071|Rua dos Aimorés|de 971/972 a 1699/1700|Funcionários|Belo Horizonte|MG
40020000|Praça Municipal||Centro|Salvador|BA
50030230|Avenida Marquês de Olinda||Recife|Recife|PE
60060170|Rua Dragão do Mar||Praia de Iracema|Fortaleza|CE
70040010|Quadra SBN Quadra 1||Asa Norte|Brasília|DF
88010400|Rua Felipe Schmidt|até 529/530|Centro|Florianópolis|SC
90010150|Rua dos Andradas|de 1001 a 1543 - lado ímpar|Centro Histórico|Porto Alegre|RS
69005070|Avenida Eduardo Ribeiro|até 619/620|Centro|Manaus|AM`
  .trim()
  .split('\n')
  .map((line) => line.split('|') as [string, string, string, string, string, string]);

/** What the app asks of others in production: the postal-code look-up and the page of terms. */
export function serveOutside(app: FastifyInstance): void {
  app.get<{ Params: { code: string } }>('/ws/:code/json', async ({ params }) => {
    // The code must match digit for digit: `80010000` is found, `80010-000` is not, although the
    // answer writes it that way.
    const found = POSTAL_CODES.find(([code]) => code === params.code);
    // An unknown code is no failed request: the status stays 200, and the caller has to look for
    // `erro` in the body.
    if (!found) return { erro: true };
    const [code, logradouro, complemento, bairro, localidade, uf] = found;
    // `80010000` becomes `80010-000`. Its line has nothing between the second and third bar, so
    // `complemento` is an empty string there, not a missing field.
    return { cep: `${code.slice(0, 5)}-${code.slice(5)}`, logradouro, complemento, bairro, localidade, uf };
  });

  // The markup is constant and takes nothing from the request. Text that came from people would
  // have to pass through `escapeHtml` before standing in it.
  app.get('/privacidade', async (_request, reply) =>
    page(
      reply,
      'Termos de uso e política de privacidade',
      `<article><h2>Uso do aplicativo</h2><p>O aplicativo liga moradores, síndicos, administradores e portaria de um condomínio. Cada pessoa responde pelo que publica e mantém sua senha em segredo.</p></article>
<article><h2>Seus dados</h2><p>Guardamos os dados do seu cadastro, das suas unidades e do que você registra no condomínio. Telefones, e-mails, documentos e datas de nascimento aparecem mascarados para os outros; só a equipe autorizada do condomínio pode revelá-los.</p></article>
<article><h2>Seus direitos</h2><p>Você pode corrigir seus dados e excluir sua conta no seu perfil a qualquer momento. A exclusão retira você de todos os condomínios e apaga seus dados pessoais.</p></article>`,
    ),
  );
}
