import { afterRenderEffect, Component, ElementRef, input, viewChild } from '@angular/core';
import { ArcElement, Chart, DoughnutController, Tooltip } from 'chart.js';
import { OTHERS } from '@app/util/colours';
import { writeMoney } from '@app/util/money';
import type { ReportGroup } from './report-groups';

Chart.register(ArcElement, DoughnutController, Tooltip);

/** Dots for each point: it's printed as well. */
const SHARPNESS = 3;

/** The parts of a sum as a ring; a tap on one says how much it is. */
@Component({
  selector: 'report-chart',
  template: `<canvas #canvas id="chartCanvas" role="img" aria-label="Gráfico do relatório"></canvas>`,
  styles: `
    :host {
      display: block;
      width: min(100%, 320px);
      margin: 0 auto;
      aspect-ratio: 1;
    }
  `,
})
export class ReportChart {
  readonly groups = input.required<readonly ReportGroup[]>();

  private chart?: Chart;
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  constructor() {
    afterRenderEffect((onCleanup) => {
      const groups = this.groups();
      const chart = (this.chart = new Chart(this.canvas().nativeElement, {
        type: 'doughnut',
        data: {
          labels: groups.map(({ label }) => label),
          datasets: [
            {
              data: groups.map(({ value }) => value),
              backgroundColor: groups.map(({ color = OTHERS }) => color),
              borderWidth: 0,
              // Those without a colour of their own would flow together.
              spacing: groups.some(({ color }) => !color) ? 2 : 0,
            },
          ],
        },
        options: {
          animation: false,
          cutout: '50%',
          devicePixelRatio: SHARPNESS,
          plugins: { tooltip: { callbacks: { title: () => '', label: ({ label, parsed }) => `${label}: ${writeMoney(parsed)}` } } },
        },
      }));
      onCleanup(() => chart.destroy());
    });
  }

  /** As a PNG's data URL, without what the last tap has brought up. */
  picture(): string | undefined {
    this.chart?.setActiveElements([]);
    this.chart?.tooltip?.setActiveElements([], { x: 0, y: 0 });
    this.chart?.update();
    return this.chart?.toBase64Image();
  }
}
